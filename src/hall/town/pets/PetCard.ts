import { D } from '../../../core/config/D.ts';
import { FunctionType } from '../../../core/config/FunctionType.ts';
import { onOffManager } from '../../../core/config/OnOffManager.ts';
import { serverTime } from '../../../core/tools/serverTime.ts';
import type { Pet } from '../../../core/wire/hall/town.ts';
import type { HallReply } from '../../../core/wire/hallMessages.ts';
import { pictureAt } from '../../../engine/assets/pictures.ts';
import { Component } from '../../../engine/Component.ts';
import type { Node } from '../../../engine/Node.ts';
import { registerClass } from '../../../engine/registry.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import type { Sprite } from '../../../engine/widgets/Sprite.ts';
import { hub } from '../../../hub.ts';
import { element, setText } from '../../../ui/kit/elements/basic.ts';
import { countDownTo } from '../../../ui/kit/elements/countDownTo.ts';
import { type FieldsOf, fieldsOf } from '../../../ui/kit/layout.ts';
import { Effect, getEffectSpine, playEffect } from '../views/effects.ts';
import { PETS, PetAnimation } from './kinds.ts';
import { PET_CARD_SIZE, petParts } from './petLayout.ts';
import { experienceNeeded, petTime, skillAt } from './petLevels.ts';

const FLIGHT_TIME = 0.5;
/** How long a pet's experience bar takes to fill from empty to full, in seconds. */
const BAR_TIME = 0.5;
const READY_TEXT = '领取';

/** Card of one pet. It also plays the animations when the player gives the pet power or experience. */
@registerClass('PetCard')
export class PetCard extends Component {
  id = 1;
  parts!: FieldsOf<typeof petParts>;
  private level = 0;
  /** The pet's experience within its current level; -1 at the highest level. */
  private experience = -1;
  private lastAnimation = Promise.resolve();

  setPet(id: number): void {
    const { nameLabel, skillName, shade, help } = this.parts;
    const { name, picture, skill } = PETS[id - 1]!;

    this.id = id;
    nameLabel.text = name;
    skillName.text = skill;
    shade.picture = pictureAt(picture);
    help.text = `能帮你${skill}`;
  }

  /** Clears the card until the server's data arrives, and stops running animations. */
  reset(): void {
    const { lockNode, unlockNode, effects, expBar, tip } = this.parts;
    for (const part of [lockNode, unlockNode, tip]) part.active = false;
    effects.removeChildren();
    stopTweens(expBar);
    this.lastAnimation = Promise.resolve();
  }

  /** Shows the pet's state. If the pet is still locked, shows the player level that unlocks it. */
  fill({ lock_state, grade, experience, power_time }: Pet): void {
    const { lockNode, lockText, unlockNode, pet } = this.parts;
    const isUnlocked = lock_state > 0;
    lockNode.active = !isUnlocked;
    unlockNode.active = isUnlocked;

    if (!isUnlocked) {
      // -1 means that no level unlocks the pets.
      const unlockingLevel = onOffManager.findUnlockLevel(FunctionType.town_pet);
      lockText.text = unlockingLevel === -1 ? '暂未解锁' : `${unlockingLevel.level}级解锁`;
      return;
    }

    const { figure } = PETS[this.id - 1]!;
    getEffectSpine(pet.node, figure).play(PetAnimation.IDLE, true);
    this.setPetBaseInfo(grade, experience);
    this.setPetSkillInfo(power_time);
    this.setPetSkillDes();
  }

  private setPetBaseInfo(level: number, experience: number): void {
    const neededExperience = experienceNeeded(level);
    this.level = level;
    this.experience = neededExperience ? experience : -1;
    setText(this.parts.levelBadge, `${level}级`);
    this.showExperience(experience, neededExperience);
  }

  private showExperience(experience: number, neededExperience: number): void {
    this.parts.expBar.progress = neededExperience ? experience / neededExperience : 1;
    this.parts.expText.text = neededExperience ? `${Math.floor(experience)}/${neededExperience}` : '';
  }

  /** Shows how much longer the pet has power. */
  private setPetSkillInfo(powerSeconds: number): void {
    const { hungry, powerText } = this.parts;
    hungry.active = false;

    const showHungry = () => {
      hungry.active = true;
    };

    const endTime = serverTime.now() / 1000 + powerSeconds;
    countDownTo(this, powerText, endTime, { write: petTime, done: showHungry });
  }

  /** Shows the pet's bonus at this level and at the next one, also in the explanation of its skill if that is open. */
  private setPetSkillDes(): void {
    const { skillNow, arrow, skillNext, tip } = this.parts;
    const bonus = skillAt(this.id, this.level);
    const nextBonus = skillAt(this.id, this.level + 1);
    skillNow.text = bonus === null ? '' : `${bonus}%`;
    skillNext.text = nextBonus === null ? '' : `${nextBonus}%`;
    arrow.active = nextBonus !== null;
    if (tip.active) this.showTip();
  }

  /** Explains the pet's skill, and what improves at the next level. */
  showTip(): void {
    const { tip, tipNow, tipNext, tipNextText, tipStar, tipStarText } = this.parts;
    const pet = PETS[this.id - 1]!;
    const bonus = skillAt(this.id, this.level);
    tipNow.text = pet.now(bonus ?? 0);

    const nextBonus = skillAt(this.id, this.level + 1);
    tipNext.active = nextBonus !== null;
    tipNextText.text = pet.next(nextBonus ?? 0);

    const nextStars = D.petList[this.level + 1]?.star ?? 0;
    tipStar.active = nextStars > 0;
    tipStarText.text = `${nextStars}`;

    tip.active = true;
  }

  // ---- power and experience

  /** Shows when the player can give a pet free power again: at `endTime`, in seconds of server time. */
  setFree(endTime: number): void {
    const { freeIcon, freeRed, freeText } = this.parts;
    const setReady = (isReady: boolean) => {
      freeIcon.grey = !isReady;
      freeRed.active = isReady;
    };

    setReady(false);
    countDownTo(this, freeText, endTime, {
      write: (secondsLeft) => (secondsLeft ? petTime(secondsLeft) : READY_TEXT),
      done: () => setReady(true),
    });
  }

  setCounts(power: string, experience: string): void {
    this.parts.powerCount.text = power;
    this.parts.expCount.text = experience;
  }

  /** Shows an item flying from its button to the pet, which then has power for `powerSeconds`. */
  async addPower(icon: Sprite, powerSeconds: number): Promise<void> {
    const { effects, pet } = this.parts;
    const petCenter = { x: pet.node.x + 18, y: pet.node.y + 76 };
    await this.flyIcon(icon, petCenter, 1);
    this.setPetSkillInfo(powerSeconds);
    await playEffect(effects, Effect.LIGHT_BURST, { at: [petCenter.x, petCenter.y], scale: 0.6 });
  }

  /** Plays the animations one after another, because each continues where the previous one ended. */
  addExperience(icon: Sprite, response: HallReply<'givePetExperience'>): Promise<void> {
    this.lastAnimation = this.lastAnimation.then(() => this.animateGain(icon, response));
    return this.lastAnimation;
  }

  /**
   * Shows how the pet gains experience. The response contains its new level, and the experience that it has within that
   * level.
   */
  private async animateGain(icon: Sprite, response: HallReply<'givePetExperience'>): Promise<void> {
    const { grade: newLevel, experience: newExperience } = response;
    const oldLevel = this.level;
    const hasGained = newLevel > oldLevel || (newLevel === oldLevel && newExperience > this.experience);
    if (!hasGained) {
      hub.UiToast.showToast('数据出错了', 1.5);
      return;
    }

    await this.flyIcon(icon, this.parts.expBar.node.position, 0.5);

    // For each completed level, fill the bar to its end and start again at 0.
    while (this.level < newLevel) {
      await this.fillBar(experienceNeeded(this.level));
      this.setPetBaseInfo(this.level + 1, 0);
      pulse(this.parts.levelBadge);
    }

    await this.fillBar(newExperience);
    this.setPetBaseInfo(newLevel, newExperience);
    if (newLevel === oldLevel) return;

    // Show the bonus of the new level.
    this.setPetSkillDes();
    await playEffect(this.parts.effects, Effect.PET_LEVEL_UP, { at: [0, 180] });
  }

  /** Animates the bar up to the given experience. Does nothing at the highest level. */
  private async fillBar(finalExperience: number): Promise<void> {
    const neededExperience = experienceNeeded(this.level);
    if (!neededExperience) return;
    const showExperience = (experience: number) => this.showExperience(experience, neededExperience);
    const seconds = (BAR_TIME * (finalExperience - this.experience)) / neededExperience;
    await tween(this.parts.expBar).count(seconds, this.experience, finalExperience, showExperience).ended();
  }

  /** Shows an item flying from its button to the given position. */
  private async flyIcon(icon: Sprite, { x, y }: { x: number; y: number }, scale: number): Promise<void> {
    const { effects } = this.parts;
    const copy = effects.add(icon.node.copy());
    const from = effects.toLocal(icon.node.worldPosition);
    copy.setPosition(from.x, from.y);
    await tween(copy).to(FLIGHT_TIME, { x, y, scale }, { ease: 'quadIn' }).ended();
    copy.destroy();
  }
}

function pulse(node: Node): void {
  stopTweens(node);
  tween(node).to(0.1, { scale: 1.2 }).to(0.1, { scale: 1 }).start();
}

export const petCard = element({ size: PET_CARD_SIZE }, (node) => {
  petParts.build(node);
  node.addComponent(PetCard, { parts: fieldsOf(node, petParts) });
});
