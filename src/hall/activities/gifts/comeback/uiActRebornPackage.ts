import { D } from '../../../../core/config/D.ts';
import { GAME_ID } from '../../../../core/constants/GAME_ID.ts';
import { VipPower } from '../../../../core/constants/VipPower.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import type { Prop } from '../../../../core/wire/Prop.ts';
import type { Node } from '../../../../engine/Node.ts';
import { listenTouch } from '../../../../engine/touch/listenTouch.ts';
import { contentOf } from '../../../../services/shop/contentOf.ts';
import { rich, text } from '../../../../ui/kit/elements/basic.ts';
import { roundBtn } from '../../../../ui/kit/elements/buttons.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { showProps } from '../base/content.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../base/giftPage.ts';
import { offerClock } from '../base/offerClock.ts';
import { packCard, showPack } from '../base/packCard.ts';
import { tableOfferOf } from './TableOffer.ts';
import { bonusText, currencyName, winEstimateText } from './words.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActRebornPackage: uiActRebornPackage;
  }
}

const packLayout = packCard('copper', [270, 330]);

const page = giftPage(
  { size: [1000, 560], color: 'dusk', motif: 'rays', light: [-320, 10] },
  {
    'spinezhong@': pulsingPicture('beast-phoenix', { at: [-320, 10], size: [360, 360] }),
    'spinecoin@': pulsingPicture('item-coin-pile', { at: [-320, 10], size: [300, 300] }),
    title: offerTitle('浴火重生', 'dusk', { at: [170, 226] }),
    'txt_des@Label': text('', {
      at: [170, 176],
      size: [560, 34],
      fit: 'shrink',
      fontSize: 24,
      weight: 700,
      color: INK.cream,
    }),
    clock: offerClock({ at: [-320, 216], size: [190, 38] }),
    'itemLayout@': autoLayout({ at: [170, -18], layout: { spacingX: 18 } }, {}),
    'vip_returnGoldLabel@Label': text('', { at: [170, -226], fontSize: 22, weight: 700, color: INK.cream }),
    'txt_game@RichText': rich('', { at: [-320, -206], fontSize: 22, weight: 700, color: INK.cream }),
    'btnHide@': roundBtn('art://glyph-eye', { at: [-440, -220], size: [60, 60] }),
  },
);

interface Reborn {
  giftText?: string;
  expire_at: number;
  vip_add?: number;
  goodsAid?: number;
  goodsAtext?: string;
  goodsBid?: number;
  goodsBtext?: string;
  /** 2 shows coins instead of the phoenix. */
  uistyle?: number;
}

/**
 * Shows a player who is out of coins what the hand can still win, and sells up to two packs that let them continue it.
 */
@giftWindow('hall_gifts_comeback://uiActRebornPackage', page)
export class uiActRebornPackage extends tableOfferOf(page) {
  declare background: Node;

  override init(node: Node): void {
    super.init(node);
    // While the button is held, the window is invisible and the table can be seen.
    const setOpacity = (value: number) => () => {
      for (const layer of [this.root, this.background]) layer.opacity = value;
    };
    listenTouch(this.btnHide, { start: setOpacity(0), end: setOpacity(255), cancel: setOpacity(255) });
  }

  protected override draw(data: Reborn): void {
    const { giftText = '', expire_at, vip_add = 0, uistyle } = data;
    for (const layer of [this.root, this.background]) layer.opacity = 255;
    this.txt_des.text = giftText;
    this.spinezhong.active = uistyle !== 2;
    this.spinecoin.active = uistyle === 2;
    this.txt_game.text = possibleWinText();
    const packs = [
      [data.goodsAid, data.goodsAtext],
      [data.goodsBid, data.goodsBtext],
    ] as const;
    const offers = packs.filter(([goodsId]) => goodsId && D.shopGoods[goodsId]);
    const isSecondCurrency = contentOf(offers[0]?.[0] ?? 0)?.[1]?.prop_id === globalData.secondGoldID;
    this.vip_returnGoldLabel.text = bonusText(vip_add, VipPower.REBORN, currencyName(Number(isSecondCurrency)));
    repeat(this.itemLayout, packLayout, offers, (node, [goodsId = 0, bonus = '']) => {
      const button = showPack(node, goodsId, { bonus });
      showProps(fieldsOf(node, packLayout).rewards, withBonus(contentOf(goodsId) ?? [], vip_add));
      this.bindGoods(button, goodsId);
    });
    this.startCountdown(expire_at);
  }
}

/** Adds the VIP bonus to the second item of a pack, which is the currency. */
const withBonus = (props: readonly Prop[], percent: number): Prop[] =>
  props.map((prop, index) =>
    index === 1 ? { ...prop, prop_num: Math.round((Number(prop.prop_num) * (100 + percent)) / 100) } : prop,
  );

/** Returns what the hand can still win. Only two games report the value of each tile. */
function possibleWinText(): string {
  const gamesWithValues: number[] = [GAME_ID.dbxl_ma_jiang, GAME_ID._12sx_ma_jiang];
  const { isTing, tingArr } = (globalData.gameData ?? {}) as { isTing?: boolean; tingArr?: Map<number, any> };
  const room = D.roomRule[globalData.goldSiteID];
  const tiles = tingArr?.get(0)?.paiArr;
  if (!gamesWithValues.includes(globalData.gameID) || !isTing || !tiles || !room) return '';
  return winEstimateText(tiles, (room as { golddeposit?: number }).golddeposit || 10_000);
}
