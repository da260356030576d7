import type { Skeleton } from '../../../engine/animation/Skeleton.ts';
import type { Vec3 } from '../../../engine/math.ts';
import type { Node } from '../../../engine/Node.ts';
import { skeleton } from '../../../ui/kit/elements/figures.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { PET_LAUNCH_EVENT, PETS, PetAnimation, PetPart } from '../pets/kinds.ts';
import { Pet, TownAction } from '../rules/kinds.ts';
import { getEffectSpine, waitAtMost } from '../views/effects.ts';

/** The player's pets that help in other players' towns, by the action that they help with. */
export const HELPER_PETS = { [TownAction.RAID]: Pet.RAID, [TownAction.ATTACK]: Pet.ATTACK };
/** An action that a pet helps with. */
export type PetAction = keyof typeof HELPER_PETS;

export const PET_SCALE = 0.62;
/** How far a pet moves into view when it helps in another player's town. */
export const PET_OUT_X = -240;

export function addPet(action: PetAction, parent: Node): Skeleton {
  const { figure } = PETS[HELPER_PETS[action] - 1]!;
  const pet = getEffectSpine(buildNode(skeleton(null, { scale: PET_SCALE }), `${action}`, parent), figure);
  return pet.play(PetAnimation.IDLE, true);
}

/** Plays the animation of a pet's attack and starts `shot` in the middle of it. Resolves when both have ended. */
export async function playStrike(pet: Skeleton, shot: (from: Vec3) => Promise<void>): Promise<void> {
  // Set when the pet's animation reaches the moment of the shot.
  let shotAnimation: Promise<void> | null = null;
  const stopListening = pet.onEvent(PET_LAUNCH_EVENT, () => {
    stopListening();
    shotAnimation = shot(pet.part(PetPart.LAUNCH_POINT).node.worldPosition);
  });

  await waitAtMost(3, pet.playOnce(PetAnimation.STRIKE));
  stopListening();
  if (pet.isValid) pet.play(PetAnimation.IDLE, true);
  await shotAnimation;
}
