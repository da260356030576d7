import { sleep } from '../../../core/timers/sleep.ts';
import { successOrShowRefusal } from '../../../core/tools/replies.ts';
import type { Building } from '../../../core/wire/hall/town.ts';
import type { HallContent } from '../../../core/wire/hallMessages.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import type { Node } from '../../../engine/Node.ts';
import { tween } from '../../../engine/tween.ts';
import { hub } from '../../../hub.ts';
import { countOf } from '../../../services/player/me.ts';
import { pictureBtn } from '../../../ui/kit/elements/buttons.ts';
import { skeleton } from '../../../ui/kit/elements/figures.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { PETS, PetAnimation } from '../pets/kinds.ts';
import { NO_BUILDING_TEXT } from '../rules/entry.ts';
import { Hit, Pet, TownAction, TownItemID } from '../rules/kinds.ts';
import { canBeAttacked } from '../rules/streets.ts';
import { townService } from '../service/townService.ts';
import { Effect, getEffectSpine, MISSILE_FROM_LEFT, MISSILE_FROM_RIGHT, playEffect } from '../views/effects.ts';
import { Announcement, type Mode, type VisitedTown } from './Mode.ts';
import { Markers, popInMarker } from './markers.ts';
import { PET_SCALE } from './pets.ts';

/** Height of the crosshair above the middle of a house's ground. */
const CROSSHAIR_HEIGHT = 64;
const SHIELD_HEIGHT = 100;
/** Seconds from the start of an explosion until it covers the building. */
const EXPLOSION_GROWTH = 0.2;
/** Names of the nodes that show what has blocked a missile: a shield or a pet. */
const DEFENCE_NODES = { shield: 'def', pet: 'petdef' };

/** Lets the player fire a missile at a building of another player's town. */
export class AttackMode implements Mode {
  private readonly crosshairs: Markers;
  private readonly announcement: Announcement;

  constructor(private readonly visit: VisitedTown) {
    const crosshair = pictureBtn('art://item-crosshair', { size: [110, 110] });
    this.crosshairs = new Markers(visit.view.markers, crosshair, (building) =>
      visit.runAction(() => this.attBuild(building)),
    );
    this.announcement = new Announcement(TownAction.ATTACK, visit.target_uid);
  }

  /**
   * If the response to a missile was lost and the owner of the town has moved on to the next street since, its target no
   * longer exists. The player can then choose any building, as for a new attack.
   */
  forgetMissingTarget(): void {
    const { targetBuildingId } = hub.townBaseManager;
    const hasTarget = this.visit.townDataInfo.building_info.some(({ building_id }) => building_id === targetBuildingId);
    if (this.announcement.isOpen && !hasTarget) this.announcement.withdraw();
  }

  refusal(): string {
    if (this.announcement.isOpen) return '';
    if (!countOf(TownItemID.TownItem_AttCard)) return '没有攻击导弹，您可以在牌局中掉落获取';
    return this.visit.townDataInfo.building_info.some(canBeAttacked) ? '' : NO_BUILDING_TEXT;
  }

  /**
   * If the response to a missile was lost, the player can only choose the same building again, because the server still
   * responds to requests for that one.
   */
  enter(): Promise<void> {
    const { targetBuildingId } = hub.townBaseManager;
    const isLastTarget = ({ building_id }: Building) => building_id === targetBuildingId;
    const isTarget = this.announcement.isOpen ? isLastTarget : canBeAttacked;
    const targets = this.visit.townDataInfo.building_info.filter(isTarget);
    return this.crosshairs.show(targets, (building) => this.aimPoint(building), popInMarker);
  }

  leave(): void {
    this.crosshairs.hide();
    const { markers } = this.visit.view;
    markers.child(DEFENCE_NODES.shield)?.destroy();
    markers.child(DEFENCE_NODES.pet)?.destroy();
  }

  private aimPoint(building: Building) {
    const { x, y } = this.visit.view.place(building, 'house');
    return { x, y: y + CROSSHAIR_HEIGHT };
  }

  /** Fires a missile at a building. Returns the hammers won, or null if the request failed. */
  private async attBuild(building: Building): Promise<Prop | null> {
    const isAnnounced = await this.announcement.announce();
    if (!isAnnounced) return null;

    this.crosshairs.hide();
    hub.townBaseManager.targetBuildingId = building.building_id;

    const { target_uid } = this.visit;
    const reply = await townService.attOtherTown(target_uid, building.building_id);
    this.announcement.end(reply);

    const response = successOrShowRefusal(reply);
    if (!response) {
      // Let the player choose a building again.
      await this.enter();
      return null;
    }

    await this.attResult(building, response);

    // The player's pet may fire a second missile, which wins more hammers. It comes from the pet's side of the screen.
    let hammers = response.reward;
    if (response.pet_reward > 0 && this.visit.hasPet(TownAction.ATTACK)) {
      await this.visit.playPetStrike(TownAction.ATTACK, () => this.strike(building, MISSILE_FROM_RIGHT));
      hammers += response.pet_reward;
    }

    return { prop_id: TownItemID.TownItem_Chuizi, prop_num: hammers };
  }

  /** Plays the attack, and shows the new state of the building when the missile explodes. */
  private async attResult(building: Building, response: HallContent<'attackBuilding'>): Promise<void> {
    await this.strike(building, MISSILE_FROM_LEFT, () => {
      void this.updateBuilding(building, response);
      const isDefended = response.result === Hit.BLOCKED || response.result === Hit.GUARDED;
      if (isDefended) this.showDefence(building, response.result);
    });
  }

  /** Shows the building's new state once the explosion covers it. */
  private async updateBuilding(
    building: Building,
    { building_grade, building_state }: HallContent<'attackBuilding'>,
  ): Promise<void> {
    const change = {
      building_id: building.building_id,
      old_building_grade: building.building_grade,
      new_building_grade: building_grade,
      old_building_state: building.building_state,
      new_building_state: building_state,
    };
    building.building_grade = building_grade;
    building.building_state = building_state;

    const { view } = this.visit;
    await sleep(1000 * EXPLOSION_GROWTH);
    // The player may have moved on to another town in the meantime.
    if (this.crosshairs.isValid) await view.change(change, { isBuilt: false });
  }

  /** Shows a missile that hits the building. `onExplosion` runs when the missile explodes. */
  private async strike(building: Building, flight: string, onExplosion: () => void = () => {}): Promise<void> {
    const { view, root } = this.visit;
    const { x, y } = this.aimPoint(building);

    hub.AudioHelper.Self?.playClip('audio_town://town_attbuild');
    await playEffect(view.markers, Effect.MISSILE, { at: [x, y] }, flight);
    // Stop if the player has moved on to another town in the meantime.
    if (!this.crosshairs.isValid) return;

    onExplosion();
    ShakePanel(root);
    await playEffect(view.markers, Effect.MISSILE_EXPLOSION, { at: [x, y] });
  }

  /**
   * Shows the shield that has blocked a missile, and the pet if it has helped. Both stay until the player has seen the
   * prize.
   */
  private showDefence(building: Building, result: number): void {
    const { view } = this.visit;
    const { x, y } = view.place(building, 'house');
    const at = [x, y + SHIELD_HEIGHT] as const;
    const shield = buildNode(skeleton(null, { at }), DEFENCE_NODES.shield, view.markers);
    getEffectSpine(shield, Effect.SHIELD).play('animation');

    if (result === Hit.GUARDED) {
      const guard = buildNode(skeleton(null, { at, scale: PET_SCALE }), DEFENCE_NODES.pet, view.markers);
      getEffectSpine(guard, PETS[Pet.DEFENCE - 1]!.figure).play(PetAnimation.STRIKE);
    }

    hub.AudioHelper.Self?.playClip('audio_town://town_def');
  }
}

const SHAKE_STEPS = 20;
const SHAKE_STEP_TIME = 0.02;
const SHAKE_DISTANCE = 10;

function ShakePanel(root: Node): void {
  const randomOffset = () => SHAKE_DISTANCE * (2 * Math.random() - 1);
  const shake = tween(root);
  for (let step = 0; step < SHAKE_STEPS; step++) shake.to(SHAKE_STEP_TIME, { x: randomOffset(), y: randomOffset() });
  shake.to(0, { x: 0, y: 0 }).start();
}
