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

/** Something that the player can give a pet. */
interface Gift<Response> {
  /** The item in the player's bag that is used up. Free power needs none. */
  item?: number;
  request(): Promise<Response | null>;
  /** Shows the pet receiving it. */
  animate(response: Response): Promise<void>;
}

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
    const closeTip = () => {
      tip.active = false;
    };

    UIEventListener.Get(freeBtn).Click(() => this.onUseItem_FreePower(card));
    UIEventListener.Get(powerBtn).Click(() => this.onUseItem_PayPower(card));
    UIEventListener.Get(expBtn).Click(() => this.onUseItem_Exp(card));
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

  private onUseItem_FreePower(card: PetCard): void {
    // Don't call `give` while no free power is available, because it would also block the pet's other buttons for a
    // second.
    const isFree = this.freeAt <= serverTime.now() / 1000;
    if (!isFree) return;

    void this.give(card, {
      request: () => townService.useFreePowerItem(card.id),
      animate: ({ power_time, free_power }) => {
        // Start the animation first, because it copies the icon, which turns gray in the next line.
        const animation = card.addPower(card.parts.freeIcon, power_time);
        this.setFree(free_power);
        return animation;
      },
    });
  }

  private onUseItem_PayPower(card: PetCard): void {
    void this.give(card, {
      item: POWER,
      request: () => townService.usePayPowerItem(card.id, POWER, 1),
      animate: ({ power_time }) => card.addPower(card.parts.powerIcon, power_time),
    });
  }

  private onUseItem_Exp(card: PetCard): void {
    void this.give(card, {
      item: EXPERIENCE,
      request: () => townService.useExpItem(card.id, EXPERIENCE, 1),
      animate: (response) => card.addExperience(card.parts.expIcon, response),
    });
  }

  /**
   * Gives a pet something, or opens the shop if the player has none of the item. Does nothing if the player has just
   * tapped a button of the same pet.
   */
  private async give<Response extends object>(card: PetCard, gift: Gift<Response>): Promise<void> {
    const now = clock.now();
    if (isCoolingDown(this.lastTaps.get(card) ?? 0, GIFT_INTERVAL, now)) return;
    this.lastTaps.set(card, now);

    const { item, request, animate } = gift;
    if (item && !countOf(item)) {
      showForm('uiShoppingMallEx', kShopMenu.PROP, item);
      return;
    }

    const isCurrent = this.trackOpening();
    const response = successOrShowRefusal(await request());
    if (!response || !isCurrent()) return;

    // The player can't close the window while the animation is running. `waitAtMost` also ends if the animation fails.
    const animation = waitAtMost(MAX_ANIMATION, animate(response));
    this.animations.add(animation);
    await animation;
    this.animations.delete(animation);
  }
}
