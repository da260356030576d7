import { image } from '../../../../ui/kit/elements/basic.ts';
import { PAGE_SIZE } from '../../../../ui/rules/activityPage.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../base/giftPage.ts';
import { CheapGift, cheapCards } from './CheapGift.ts';

/**
 * Merges the classes into the shared `Forms` interface. This affects types only, and each key has
 * to equal the name of its form.
 */
declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActCheapGift_JieRi: uiActCheapGift_JieRi;
    uiActCheapGift_ZQ: uiActCheapGift_ZQ;
    uiActCheapGift: uiActCheapGift;
    uiActCheapGift_UserBack: uiActCheapGift_UserBack;
  }
}

/**
 * The figure and the light share x = -400, so the title and the cards are centred at x = 160 to
 * leave that side to the picture.
 */
const festivalPage = giftPage(
  { size: [1130, 560], color: 'dusk', motif: 'petals', light: [-400, -30] },
  {
    lanterns: image('art://scene-lantern-string', { at: [-220, 214], size: [560, 154] }),
    figure: pulsingPicture('fox-happy', { at: [-400, -74], size: [340, 359] }),
    title: offerTitle('特惠礼包', 'dusk', { at: [160, 214] }),
    cards: cheapCards([160, -46]),
  },
);

/** Sells cheap packs in a festival design. The activity's button in the hall opens this window by default. */
@giftWindow('hall_gifts_cheap://uiActCheapGift_JieRi', festivalPage)
export class uiActCheapGift_JieRi extends CheapGift {
  /**
   * Subclass fields are set after the base constructor has run, so `CheapGift` can read this value
   * in its methods but not in its constructor.
   */
  protected override readonly color = 'copper';
}

/**
 * Mirrors the festival layout: the figure stands on the right at x = 404, and the title and the
 * cards move to x = -160.
 */
const autumnPage = giftPage(
  { size: [1130, 560], color: 'night', motif: 'stars', light: [400, 120] },
  {
    moon: image('art://scene-moon', { at: [410, 100], size: [300, 300] }),
    figure: pulsingPicture('rabbit-greeting', { at: [404, -76], size: [340, 359] }),
    title: offerTitle('月下好礼', 'night', { at: [-160, 214] }),
    cards: cheapCards([-160, -46]),
  },
);

/** Sells cheap packs in front of an autumn moon. */
@giftWindow('hall_gifts_cheap://uiActCheapGift_ZQ', autumnPage)
export class uiActCheapGift_ZQ extends CheapGift {
  protected override readonly color = 'indigo';
}

/**
 * The cards are centred at x = 0 here, so the figure and the title share the strip above them.
 */
const centrePage = giftPage(
  { size: PAGE_SIZE, color: 'sea', motif: 'waves', light: [300, 200] },
  {
    figure: pulsingPicture('cat-peek', { at: [300, 190], size: [220, 145] }),
    title: offerTitle('特惠礼包', 'sea', { at: [-200, 200], fontSize: 48 }),
    cards: cheapCards([0, -46]),
  },
);

/** Sells cheap packs on a page of the activity center. */
@giftWindow('hall_gifts_cheap://uiActCheapGift', centrePage, 'ui_act://uiActCheapGift')
export class uiActCheapGift extends CheapGift {
  protected override readonly color = 'sea';
}

const welcomePage = giftPage(
  { size: PAGE_SIZE, color: 'bamboo', motif: 'hills', light: [-300, 190] },
  {
    figure: pulsingPicture('panda-happy', { at: [-320, 176], size: [196, 207] }),
    title: offerTitle('回归特惠', 'bamboo', { at: [40, 200], fontSize: 48 }),
    cards: cheapCards([0, -46]),
  },
);

/** Sells cheap packs to players who return after a long time. */
@giftWindow('hall_gifts_cheap://uiActCheapGift_UserBack', welcomePage, 'ui_act://uiActCheapGift_UserBack')
export class uiActCheapGift_UserBack extends CheapGift {
  protected override readonly color = 'bamboo';
  /**
   * Only this window overrides `hasLimits` and `buttonText`; the other three keep the values of
   * `CheapGift`.
   */
  protected override readonly hasLimits = false;
  protected override readonly buttonText = '抢购';
}
