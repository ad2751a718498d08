/*
 * Makes the parts of a level known to the given Classes, in two ways. Most types are added without
 * an argument, while those that come with a string are added for the folder it names. One type may
 * be added for several folders, as Model and SoundClip are. The entries are grouped by subject and
 * not by alphabet, so a new one belongs beside its relatives.
 */
#include "engine/animation/Animator.h"
#include "engine/assets/Classes.h"
#include "engine/assets/Variables.h"
#include "engine/effects/LightningBolt.h"
#include "engine/effects/Lines.h"
#include "engine/effects/Orb.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/models/Afterimage.h"
#include "engine/models/ChestView.h"
#include "engine/models/Figure.h"
#include "engine/models/FigurePicture.h"
#include "engine/models/Item.h"
#include "engine/models/Model.h"
#include "engine/models/Poster.h"
#include "engine/models/Solid.h"
#include "engine/models/Surroundings.h"
#include "engine/models/Tinge.h"
#include "engine/navigation/NavigationAgent.h"
#include "engine/navigation/NavigationModifier.h"
#include "engine/navigation/NavigationObstacle.h"
#include "engine/navigation/NavigationSurface.h"
#include "engine/network/NetworkPose.h"
#include "engine/physics/CharacterMover.h"
#include "engine/physics/PhysicsBody.h"
#include "engine/sound/SoundClip.h"
#include "engine/sound/SoundSource.h"
#include "engine/trees/BehaviorTree.h"
#include "engine/trees/TreeAsset.h"
#include "engine/view/Billboard.h"
#include "engine/view/Camera.h"
#include "engine/view/CameraView.h"
#include "engine/view/FlatShape.h"
#include "engine/view/Ground.h"
#include "engine/view/GroundTile.h"
#include "engine/view/SceneLight.h"
#include "engine/view/StickKeys.h"

namespace engine {

/// Everything that makes up a level: figures, props, marks, effects, cameras, lights, sounds, animators, behaviour
/// trees, colliders, agents.
void AddWorldClasses(Classes& classes) {
    classes.Add<Camera>();
    classes.Add<CameraView>();
    classes.Add<StickKeys>();
    // The one entry in this group with a folder; its type and the folder's name differ, so neither
    // can be derived from the other.
    classes.Add<KeyBinding>("Keys");
    classes.Add<SceneLight>();
    classes.Add<Ground>();
    classes.Add<GroundTile>();
    classes.Add<Surroundings>();
    classes.Add<Scenery>();
    classes.Add<Solid>();
    classes.Add<FlatShape>();
    classes.Add<Billboard>();
    classes.Add<Figure>();
    classes.Add<FigurePart>();
    classes.Add<FigurePicture>();
    classes.Add<ChestView>();
    classes.Add<Item>();
    classes.Add<Afterimage>();
    classes.Add<Orb>();
    classes.Add<ParticleSystem>();
    classes.Add<LightningBolt>();
    classes.Add<LineRenderer>();
    classes.Add<TrailRenderer>();
    classes.Add<SoundSource>();
    classes.Add<SoundListener>();
    classes.Add<Animator>();
    classes.Add<BehaviorTree>();

    classes.Add<Portrayal>();
    classes.Add<Poster>();
    classes.Add<ChestAnimation>();

    // From here on come the parts for collisions, movement and finding the way, with the pose for
    // the network at the end.
    classes.Add<SphereCollider>();
    classes.Add<BoxCollider>();
    classes.Add<CapsuleCollider>();
    classes.Add<PhysicsBody>();
    classes.Add<CharacterMover>();
    classes.Add<NavigationAgent>();
    classes.Add<NavigationObstacle>();
    classes.Add<NavigationModifier>();
    classes.Add<NavigationSurface>();
    classes.Add<NetworkPose>();

    // Single values of four types and a collection of strings, added without a folder, unlike the
    // assets that follow.
    classes.Add<BoolVariable>();
    classes.Add<IntVariable>();
    classes.Add<FloatVariable>();
    classes.Add<StringVariable>();
    classes.Add<StringCollection>();

    // Adds the same type five times, once for each folder. The parent "Models" is not among them,
    // so a new folder beside these needs its own entry in this list.
    for (const char* folder : {"Models/Builds", "Models/Figures", "Models/Items", "Models/Pieces", "Models/Props"}) {
        classes.Add<Model>(folder);
    }
    // The remaining assets have one folder each, except for the sounds. The strings are part of
    // the game's data layout: renaming a folder on the disk means changing it here as well.
    classes.Add<TingeRule>("Tinges");
    classes.Add<MaterialAsset>("Materials");
    classes.Add<AnimatorController>("Animators");
    classes.Add<AnimationClip>("Animations");
    classes.Add<TreeAsset>("BehaviorTrees");
    // One type for two folders, as with the models; both calls are needed.
    classes.Add<SoundClip>("Sfx");
    classes.Add<SoundClip>("BGM");
}

} // namespace engine
