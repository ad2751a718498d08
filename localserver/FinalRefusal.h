#pragma once
#include "localserver/Answer.h"

namespace localserver {

/// A refusal that settles something: what its handler has changed until then is saved.
class FinalRefusal : public Refusal {
public:
    using Refusal::Refusal;
};

} // namespace localserver
