import { kShopMenu } from '../../../core/constants/menus.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { successOrShowRefusal } from '../../../core/tools/replies.ts';
import { serverTime } from '../../../core/tools/serverTime.ts';
import { clock } from '../../../engine/clock.ts';
import type { Node } from '../../../engine/Node.ts';
import { countOf, itemCountText } from '../../../services/player/me.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { isCoolingDown, NO_SOUND, UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { answerNote } from '../../../ui/kit/elements/answerNote.ts';
import { closeBtn, roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { repeat } from '../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { showHelp } from '../../widgets/showHelp.ts';
import { TownItemID } from '../rules/kinds.ts';
import { townService } from '../service/townService.ts';
import { waitAtMost } from '../views/effects.ts';
import { PETS } from './kinds.ts';
import { PetCard, petCard } from './PetCard.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiPet: UiPet;
  }
}

const { TownItem_PetPower: POWER, TownItem_PetExp: EXPERIENCE } = TownItemID;
const HELP_ID = 8003;
/** Minimum time between two items that the player gives to the same pet, in milliseconds. */
const GIFT_INTERVAL = 1000;
/** Seconds after which a pet's animation counts as finished, even if it hasn't ended. */
const MAX_ANIMATION = 20;

const layout = dialog(
  { size: [1152, 636], title: '小镇宠物' },
  {
    'btn_help@': roundBtn('art://glyph-help', { size: [48, 48], at: [-528, 280] }),
    'pets@': autoLayout({ at: [0, -31], layout: { spacingX: 16 } }, {}),
    'note@AnswerNote': answerNote('', { at: [0, -31] }),
    'closeBtn@': closeBtn(),
  },
);

/** Window with the three pets, which help in raids, in attacks and in defending the player's own town. */
@window('ui_town_pets://UiPet', layout)
export class UiPet extends formOf(layout) {
  /** When the player can give a pet free power again, in seconds of server time. */
  private freeAt = 0;
  private readonly lastTaps = new Map<PetCard, number>();
  private readonly animations = new Set<Promise<void>>();

  get cards(): PetCard[] {
    return this.pets.children.map((node) => node.ensureComponent(PetCard));
  }

  /** True while the animation for an item that the player gave to a pet is running. */
  get operIng(): boolean {
    return this.animations.size > 0;
  }

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    UIEventListener.Get(this.btn_help).Click(() => showHelp(HELP_ID));
    this.note.retried.on(() => void this.fill());

    const closeUnlessBusy = () => {
      if (!this.operIng) this.hide();
    };
    UIEventListener.Get(this.closeBtn).Click(closeUnlessBusy, AudioName.btnclose);

    repeat(this.pets, petCard, PETS, (card, _pet, index) => card.ensureComponent(PetCard).setPet(index + 1));
    for (const card of this.cards) this.connectButtons(card);
  }

  private connectButtons(card: PetCard): void {
    const { freeBtn, powerBtn, expBtn, skillBtn, tip } = card.parts;
    const giveFreePower = () => {
      // Don't call `useItem` while no free power is available, because it would also block the pet's other buttons for
      // a second.
      if (this.isFree) this.useItem(card, () => this.onUseItem_FreePower(card));
    };
    const closeTip = () => {
      tip.active = false;
    };

    UIEventListener.Get(freeBtn).Click(giveFreePower);
    UIEventListener.Get(powerBtn).Click(() => this.useItem(card, () => this.onUseItem_PayPower(card)));
    UIEventListener.Get(expBtn).Click(() => this.useItem(card, () => this.onUseItem_Exp(card)));
    UIEventListener.Get(skillBtn).Click(() => card.showTip());
    UIEventListener.Get(tip).Click(closeTip, NO_SOUND);
  }

  override reload(): void {
    this.animations.clear();
    this.lastTaps.clear();
    for (const card of this.cards) card.reset();
    this.pets.active = false;
    this.note.showState('loading', 0);
    void this.fill();
  }

  override renew(): void {
    if (!this.operIng) void this.fill();
  }

  private async fill(): Promise<void> {
    const isCurrent = this.trackOpening();
    const response = successOrShowRefusal(await townService.getPetList());
    if (!isCurrent()) return;

    if (!response) {
      // Pets that are already shown stay visible.
      this.note.showState('failed', this.pets.active);
      return;
    }

    this.pets.active = true;
    this.note.showState('loaded', true);

    for (const card of this.cards) {
      const pet = response.pet_info.find(({ pet_id }) => pet_id === card.id);
      if (pet) card.fill(pet);
    }

    this.setFree(response.free_power);
    this.bagChange();
  }

  private setFree(seconds: number): void {
    this.freeAt = serverTime.now() / 1000 + seconds;
    for (const card of this.cards) card.setFree(this.freeAt);
  }

  @listen_method(EventName.on_bag_itemChange)
  bagChange(): void {
    const countText = (item: number) => itemCountText(item, (count) => `x${count}`);
    for (const card of this.cards) card.setCounts(countText(POWER), countText(EXPERIENCE));
  }

  // ---- power and experience

  private get isFree(): boolean {
    return this.freeAt <= serverTime.now() / 1000;
  }

  /** Runs `giveItem`, unless the player has just tapped a button of the same pet. */
  private useItem(card: PetCard, giveItem: () => Promise<unknown>): void {
    const now = clock.now();
    if (isCoolingDown(this.lastTaps.get(card) ?? 0, GIFT_INTERVAL, now)) return;
    this.lastTaps.set(card, now);
    void giveItem();
  }

  private async onUseItem_FreePower(card: PetCard): Promise<void> {
    const isCurrent = this.trackOpening();
    const response = successOrShowRefusal(await townService.useFreePowerItem(card.id));
    if (!response || !isCurrent()) return;

    // Start the animation first, because it copies the icon, which turns gray in the next line.
    this.trackAnimation(card.addPower(card.parts.freeIcon, response.power_time));
    this.setFree(response.free_power);
  }

  private async onUseItem_PayPower(card: PetCard): Promise<void> {
    if (!countOf(POWER)) return void showForm('uiShoppingMallEx', kShopMenu.PROP, POWER);
    const isCurrent = this.trackOpening();
    const response = successOrShowRefusal(await townService.usePayPowerItem(card.id, POWER, 1));
    if (response && isCurrent()) this.trackAnimation(card.addPower(card.parts.powerIcon, response.power_time));
  }

  private async onUseItem_Exp(card: PetCard): Promise<void> {
    if (!countOf(EXPERIENCE)) return void showForm('uiShoppingMallEx', kShopMenu.PROP, EXPERIENCE);
    const isCurrent = this.trackOpening();
    const response = successOrShowRefusal(await townService.useExpItem(card.id, EXPERIENCE, 1));
    if (response && isCurrent()) this.trackAnimation(card.addExperience(card.parts.expIcon, response));
  }

  /** Keeps the window open while the animation is running. */
  private trackAnimation(animation: Promise<void>): void {
    const finished = waitAtMost(MAX_ANIMATION, animation);
    this.animations.add(finished);
    void finished.then(() => this.animations.delete(finished));
  }
}
