/*
 * Gives the coin pack window of `uiActStagecomebackGift` a different layout and its own address.
 * The class body is empty, so the filling, selling and closing are all inherited, and a change to
 * the parent's `draw` changes this window too.
 */
import { image, rich, text } from '../../../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { buyBtn } from '../../../../ui/shop/buyBtn.ts';
import { discountFlag } from '../../../widgets/discountFlag.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../base/giftPage.ts';
import { offerClock } from '../base/offerClock.ts';
import { vipLine } from '../base/vipLine.ts';
import { uiActStagecomebackGift } from '../comeback/uiActStagecomebackGift.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActAirddropGift: uiActAirddropGift;
  }
}

const sum = { fontSize: 64, weight: 900, color: INK.sum, outline: '#141A52', outlineWidth: 12 } as const;

/**
 * The inherited `draw` finds its elements by name, so `icon`, `giftNum`, `countbg`, `discountComp`
 * and `btn_buy` have to be spelled as in the parent's page. The group `amount` may differ from the
 * parent's `sum` because `draw` reads neither.
 */
const page = giftPage(
  { size: [640, 620], color: 'indigo', motif: 'clouds', light: [0, 90] },
  {
    figure: pulsingPicture('item-parachute', { at: [0, 92], size: [300, 300] }),
    title: offerTitle('空投补给', 'indigo', { at: [0, 262] }),
    amount: autoLayout(
      { at: [0, -84], layout: { spacingX: 10 } },
      {
        'icon@Sprite': image('art://item-coin', { size: [68, 68] }),
        'giftNum@Label': text('', sum),
      },
    ),
    'vip_root@': vipLine({ at: [0, -136] }),
    'countbg@RichText': rich('', { at: [0, -170], fontSize: 22, color: INK.cream }),
    'btn_buy@BtnBuyComp': buyBtn({ at: [0, -240], size: [300, 88], fontSize: 32 }),
    clock: offerClock({ at: [212, 206], size: [170, 38] }),
    'discountComp@DiscountComp': discountFlag({ at: [-308, 206] }),
  },
);

/** Sells one pack of coins for a limited time. */
@giftWindow('hall_gifts_drops://uiActAirddropGift', page)
export class uiActAirddropGift extends uiActStagecomebackGift {}
