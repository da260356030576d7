import { successOrNull } from '../../../core/tools/replies.ts';
import type { Skeleton } from '../../../engine/animation/Skeleton.ts';
import type { Vec3 } from '../../../engine/math.ts';
import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { TownAction } from '../rules/kinds.ts';
import { townService } from '../service/townService.ts';
import { MapView, mapView } from '../views/MapView.ts';
import { HouseBoxes } from './HouseBoxes.ts';
import { addPet, HELPER_PETS, PET_OUT_X, type PetAction, playStrike } from './pets.ts';
import { Visit } from './Visit.ts';
import { visitLayout } from './visitLayout.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiCityOther: UiCityOther;
  }
}

const { LOOK, RAID, ATTACK, VISIT } = TownAction;
/** Vertical offset of the town's street: below the bars at the top, and lower if something is shown above its roofs. */
const STREET_OFFSETS_Y = { street: -104, roofs: -200 };
/** Horizontal offset that keeps the town's street clear of the list of players, while that is shown. */
const OFFSET_X = 70;

/** Another player's town on the map. */
@window('ui_townvisit://UiCityOther', visitLayout(mapView()))
export class UiCityOther extends Visit {
  /** The player's pets that can help here. */
  private readonly pets = new Map<TownAction, Skeleton>();

  override get view(): MapView {
    return this.buildNode.ensureComponent(MapView);
  }

  protected override streetName(grade: number): string {
    return `${grade}号街区`;
  }

  // ---- the map

  override reload(): void {
    this.petNode.removeChildren();
    this.pets.clear();
    void this.bringPets();
  }

  protected override adjustView(action: TownAction, animate: boolean): void {
    const { view } = this;

    // The player can only drag the map and see the earlier streets while no action is in progress.
    const isLooking = action === LOOK;
    view.forbidMove = !isLooking;
    view.showLastHouse(isLooking);

    // Raids show boxes above the roofs, and visits show coins. They replace the stars of the houses.
    const hasMarkersAboveRoofs = action === RAID || action === VISIT;
    view.showStar(!hasMarkersAboveRoofs);

    const offsetX = isLooking ? OFFSET_X : 0;
    const offsetY = hasMarkersAboveRoofs ? STREET_OFFSETS_Y.roofs : STREET_OFFSETS_Y.street;
    view.toCityCenter(this.townDataInfo.city_grade, offsetX, offsetY, animate);
    this.showPet(animate);
  }

  protected override createBoxes(onTap: (box: Node) => void): HouseBoxes {
    return new HouseBoxes(this, onTap);
  }

  // ---- pets

  /** Adds the player's pets that can help here, if they are unlocked. */
  private async bringPets(): Promise<void> {
    const isCurrent = this.trackOpening();
    const response = successOrNull(await townService.getPetList());
    if (!response || !isCurrent()) return;

    for (const action of [RAID, ATTACK]) {
      const petId = HELPER_PETS[action];
      const isUnlocked = response.pet_info.some((pet) => pet.pet_id === petId && pet.lock_state === 1);
      if (isUnlocked) this.pets.set(action, addPet(action, this.petNode));
    }

    this.showPet(false);
  }

  /** Moves the pet that helps with the current action into view, and the other pet out of view. */
  private showPet(animate: boolean): void {
    for (const [action, { node }] of this.pets) {
      const x = action === this.actType ? PET_OUT_X : 0;
      stopTweens(node);
      if (animate) tween(node).to(0.2, { x }).start();
      else node.x = x;
    }
  }

  override hasPet(action: PetAction): boolean {
    return this.pets.has(action);
  }

  override async playPetStrike(action: PetAction, shot: (from: Vec3) => Promise<void>): Promise<void> {
    const pet = this.pets.get(action);
    if (pet) await playStrike(pet, shot);
  }
}
