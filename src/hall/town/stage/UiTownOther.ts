import type { Vec3 } from '../../../engine/math.ts';
import type { Node } from '../../../engine/Node.ts';
import { tween } from '../../../engine/tween.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { PetPart } from '../pets/kinds.ts';
import { TownAction } from '../rules/kinds.ts';
import { waitAtMost } from '../views/effects.ts';
import { addPet, PET_OUT_X, type PetAction, playStrike } from '../visit/pets.ts';
import { Visit } from '../visit/Visit.ts';
import { visitLayout } from '../visit/visitLayout.ts';
import { PanelBoxes } from './PanelBoxes.ts';
import { StageView, stageView } from './StageView.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiTownOther: UiTownOther;
  }
}

/** Another player's town, as a scene that shows only its current street. */
@window('ui_townvisit://UiTownOther', visitLayout(stageView()))
export class UiTownOther extends Visit {
  override get view(): StageView {
    return this.buildNode.ensureComponent(StageView);
  }

  protected override streetName(grade: number): string {
    return `${grade}级`;
  }

  override reload(): void {
    super.reload();
    this.view.showStar(false);
  }

  protected override adjustView(): void {}

  protected override createBoxes(onTap: (box: Node) => void): PanelBoxes {
    return new PanelBoxes(this.view.markers, onTap);
  }

  override hasPet(): boolean {
    return true;
  }

  /** The pet is only visible while it attacks. */
  override async playPetStrike(action: PetAction, shot: (from: Vec3) => Promise<void>): Promise<void> {
    const pet = addPet(action, this.petNode);
    await waitAtMost(1, tween(pet.node).to(0.1, { x: PET_OUT_X }, { ease: 'quadOut' }).ended());

    await playStrike(pet, (from) => {
      // In a raid, the bomb itself flies to the box, so the pet no longer holds it.
      if (action === TownAction.RAID) pet.part(PetPart.ITEM).node.active = false;
      return shot(from);
    });
    pet.node.destroy();
  }
}
