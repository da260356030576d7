/*
 * Shows the rewards of three days and a grand prize, and lets the player claim them. `draw` has
 * `giftDays` turn the server's details into four rewards, and `showDay` fills a card for each,
 * with `showPrize` adding the picture, the words and the preview. The state of a reward decides
 * which of three buttons its card shows: claim, go and play, or a gray one with an explanation.
 * Before the first day there are no rewards, and the window closes itself.
 */
import { D } from '../../../../core/config/D.ts';
import { eventMananger } from '../../../../core/events/EventMananger.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { image, setText, text } from '../../../../ui/kit/elements/basic.ts';
import { btn, roundBtn } from '../../../../ui/kit/elements/buttons.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { stamp } from '../../../../ui/kit/elements/stamp.ts';
import { card } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { isPreviewed, previewDress } from '../../../shop/preview/previewDress.ts';
import { showRewardTip } from '../../../widgets/itemTip.ts';
import { ruleBtn } from '../../base/activityWindow.ts';
import { fadeInOneByOne } from '../base/fadeInOneByOne.ts';
import { giftFormOf } from '../base/GiftForm.ts';
import { type BackgroundColor, plaque } from '../base/giftBackground.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../base/giftPage.ts';
import { type DayState, type GiftDay, giftDays, type ThreeDaysData } from './threeDays.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActThreeDaysGift: uiActThreeDaysGift;
  }
}

const GRAND_DAY = 4;

/** The first day whose prize can have a preview button. The grand prize, which counts as day 4, can have one, too. */
const FIRST_PREVIEWED_DAY = 3;

/**
 * Builds both sizes of card with the same keys, which lets the code below fill them alike. The
 * three wide buttons share one place, so no more than one of them may be active at a time. For a
 * height of 310 their centre is at y -109, which leaves 15 units below them.
 */
const dayCard = ([width, height]: readonly [number, number], color: BackgroundColor, picture: string | null) => {
  const button = { at: [0, 46 - height / 2], size: [width - 36, 62] } as const;
  const side = height * 0.32;
  return card(
    { size: [width, height] },
    {
      plaque: image(plaque([width - 24, 44], color), { at: [0, height / 2 - 32] }),
      'label_time@Label': text('', { at: [0, height / 2 - 32], fontSize: 24, weight: 700, color: '#ffffff' }),
      'ico@Sprite': image(picture, { at: [0, height * 0.16], size: [side, side] }),
      'words@Label': text('', {
        at: [0, -height * 0.13],
        size: [width - 20, 62],
        fit: 'shrink',
        fontSize: 21,
        weight: 700,
      }),
      'stamp@': stamp('已领取', { at: [0, height * 0.16], side: 104 }),
      'btn_get@': btn('领取', button),
      'btn_togame@': btn('去游戏', { ...button, color: 'jade' }),
      'btn_expire@': btn('未解锁', { ...button, color: 'off' }),
      'btn_look@': roundBtn('art://glyph-eye', { at: [width / 2 - 34, height * 0.25], size: [46, 46] }),
    },
  );
};
/**
 * The daily cards start without a picture; `showPrize` sets it from the prize's configuration.
 */
const dayLayout = dayCard([182, 310], 'rose', null);
const grand = dayCard([226, 360], 'amber', 'art://item-gift');

const page = giftPage(
  { size: [1130, 530], color: 'rose', motif: 'petals', light: [-420, -30] },
  {
    figure: pulsingPicture('rabbit-happy', { at: [-418, -50], size: [280, 296] }),
    title: offerTitle('三日好礼', 'rose', { at: [20, 208] }),
    'days@': autoLayout({ at: [0, -40], layout: { spacingX: 12 } }, {}),
    'grand@': autoLayout({ at: [420, -16], layout: {} }, {}),
    'btn_rule@': ruleBtn({ at: [-520, 220] }),
  },
);

/** Gives a reward on each of three days, and a grand prize to players who have claimed all of them. */
@giftWindow('hall_gifts_surprises://uiActThreeDaysGift', page)
export class uiActThreeDaysGift extends giftFormOf(page) {
  declare currDetailData: ThreeDaysData;
  protected override readonly staysOpen = true;
  private isEntering = false;

  override reload(parms: this['parms']): void {
    // Must be set before the call to the base, so that a draw during that call already sees it.
    this.isEntering = true;
    super.reload(parms);
  }

  protected override draw(data: ThreeDaysData): void {
    const rewards = giftDays(data);
    // The list is empty if `user_info` is absent or the day is below 1. Returning here also keeps
    // the code below from working without a grand prize.
    if (!rewards.length) {
      void hub.activityManager.checkStaticActive();
      this.leave();
      return;
    }

    // The last reward is the grand prize, which has a larger card.
    const dailyRewards = rewards.slice(0, -1);
    const grandPrize = rewards.slice(-1);
    repeat(this.days, dayLayout, dailyRewards, (node, reward) => this.showDay(node, reward));
    repeat(this.grand, grand, grandPrize, (node, reward) => this.showDay(node, reward));

    // Corrects the red dot's number. Claiming the last daily reward reduces it by one, but also unlocks the grand prize.
    this.setRedDotCount(rewards.filter(({ state }) => state === 'open').length);

    // Only the first complete draw after a `reload` fades the cards in. Later draws, which find
    // the flag cleared, leave them in place.
    if (this.isEntering) fadeInOneByOne([...this.days.children, ...this.grand.children]);
    this.isEntering = false;
  }

  protected override keepsRedDot(data: ThreeDaysData): boolean {
    // Uses the same condition as the count in `draw`, so the dot stays exactly while there is
    // something to claim.
    return giftDays(data).some(({ state }) => state === 'open');
  }

  private showDay(node: Node, { day: dayNumber, prizeId, state, isLost }: GiftDay): void {
    // `dayLayout` also serves for the grand prize's card, because `dayCard` gives both layouts the
    // same keys.
    const parts = fieldsOf(node, dayLayout);
    showPrize(node, dayNumber, prizeId);

    const canClaim = state === 'open';
    parts.btn_get.active = canClaim;
    // The grand prize is claimed by the same call as the days, with a `day_index` of 4.
    UIEventListener.Get(parts.btn_get).Click(() => void this.claim({ day_index: dayNumber }));

    // The player gets today's reward for playing a hand.
    const mustPlay = state === 'play';
    parts.btn_togame.active = mustPlay;
    UIEventListener.Get(parts.btn_togame).Click(() => {
      hub.activityManager.clearTaskShowList();
      eventMananger.sendEvent(EventName.on_fastgame);
      this.leave();
    });

    // In all other states, a gray button says why there is nothing to do.
    const stateText = STATE_TEXTS[state] ?? '';
    // The complement of the two conditions above, so exactly one of the three buttons is visible
    // in any state.
    parts.btn_expire.active = !canClaim && !mustPlay;
    // `isLost` can be true for the grand prize alone. Its state is still `later` then, so without
    // this check the button would say that the prize is merely locked.
    setText(parts.btn_expire, isLost ? '已无法获得' : stateText);
    // The stamp's layout says that the reward was claimed, so the text has to be replaced for a
    // missed day.
    parts.stamp.active = state === 'taken' || state === 'missed';
    setText(parts.stamp, stateText);

    const isLocked = state === 'later' || mustPlay;
    // A tap on a card that is open, taken or missed shows no message.
    const explainLock = () => {
      if (isLocked) hub.UiToast.showToast('奖励未解锁');
    };
    UIEventListener.Get(node).Click(explainLock);
    UIEventListener.Get(parts.btn_expire).Click(explainLock);
  }
}

function showPrize(node: Node, dayNumber: number, prizeId: number): void {
  const { label_time, words, ico, btn_look } = fieldsOf(node, dayLayout);
  // A prize without configuration gets no words, no picture and no preview, instead of causing an
  // error.
  const { reward_info = '', reward_icon: url, prop_ids = [] } = D.rewardConfig[prizeId] ?? {};
  const isGrandPrize = dayNumber === GRAND_DAY;

  label_time.text = isGrandPrize ? '终极大奖' : `第${dayNumber}天`;
  // Puts each part of the description on a line of its own: "A+B" becomes A above B.
  words.text = reward_info.replaceAll('+', '\n');
  // The grand prize has a picture of its own.
  if (!isGrandPrize && url) void hub.util_ui.setStatic(ico, { url });
  UIEventListener.Get(ico.node).Click(() => showRewardTip(prizeId, ico.node));

  // If the first item is a skin, the player may be able to preview it.
  const dressId = D.itemList[prop_ids[0] ?? 0]?.effectParameter ?? 0;
  const dress = D.itemDress[dressId];
  // Days 1 and 2 never show the button, even if their prize is a skin.
  btn_look.active = dayNumber >= FIRST_PREVIEWED_DAY && !!dress && isPreviewed(dress);
  UIEventListener.Get(btn_look).Click(() => previewPrize(dressId));
}

/**
 * `play` and `open` have no text here, because their buttons carry their own labels and neither
 * the gray button nor the stamp is visible then.
 */
const STATE_TEXTS: Partial<Record<DayState, string>> = { later: '未解锁', taken: '已领取', missed: '已过期' };

function previewPrize(dressId: number): void {
  const dress = D.itemDress[dressId];
  // A skin without a `dressPrefab` can't be shown, so the player gets a message instead.
  if (dress?.dressPrefab) previewDress(dressId);
  else hub.UiToast.showToast('无法预览');
}
