import { currencyOfItem } from '../../../../core/config/currencies.ts';
import { D } from '../../../../core/config/D.ts';
import { GAME_ID } from '../../../../core/constants/GAME_ID.ts';
import { VipPower } from '../../../../core/constants/VipPower.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import type { Prop } from '../../../../core/wire/Prop.ts';
import type { Node } from '../../../../engine/Node.ts';
import { COINS } from '../../../../services/player/items.ts';
import { me } from '../../../../services/player/me.ts';
import { contentOf } from '../../../../services/shop/contentOf.ts';
import { peekWhileHeld } from '../../../../ui/click/peekWhileHeld.ts';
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
import { showVipLine, vipLine } from '../base/vipLine.ts';
import { tableOfferOf } from './TableOffer.ts';
import { bonusText, type WinningTile, winEstimateText } from './words.ts';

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
    'vip_root@': vipLine({ at: [170, -226] }),
    'txt_game@RichText': rich('', {
      at: [-398, -220],
      anchor: [0, 0.5],
      fontSize: 22,
      weight: 700,
      color: INK.cream,
    }),
    'btnHide@': roundBtn('art://glyph-eye', { at: [-440, -220], size: [60, 60] }),
  },
);

export interface Reborn {
  giftText?: string;
  expire_at: number;
  vip_add?: number;
  goodsAid?: number;
  goodsAtext?: string;
  goodsBid?: number;
  goodsBtext?: string;
  /** The look of the window: `COIN_STYLE` shows coins instead of the phoenix. */
  uistyle?: number;
}

const COIN_STYLE = 2;
const DEFAULT_STAKE = 10_000;

/**
 * Sells up to two packs with which a player who is out of coins can continue the hand. In some games, the window also
 * shows what the hand can still win.
 */
@giftWindow('hall_gifts_comeback://uiActRebornPackage', page)
export class uiActRebornPackage extends tableOfferOf(page) {
  declare currDetailData: Reborn;
  declare background: Node;

  override init(node: Node): void {
    super.init(node);
    peekWhileHeld(this.btnHide, this.root, this.background);
  }

  protected override draw(data: Reborn): void {
    const { giftText = '', expire_at, uistyle } = data;
    this.txt_des.text = giftText;
    this.spinezhong.active = uistyle !== COIN_STYLE;
    this.spinecoin.active = uistyle === COIN_STYLE;
    this.txt_game.text = possibleWinText();
    this.showPacks(data);
    this.startCountdown(expire_at);
  }

  private showPacks({ vip_add = 0, ...data }: Reborn): void {
    const packs = [
      { goodsId: data.goodsAid ?? 0, bonus: data.goodsAtext ?? '' },
      { goodsId: data.goodsBid ?? 0, bonus: data.goodsBtext ?? '' },
    ];
    const knownPacks = packs.filter(({ goodsId }) => D.shopGoods[goodsId]);

    // The text about the bonus names the currency of the first pack.
    const unit = currencyNameIn(knownPacks[0]?.goodsId ?? 0);
    showVipLine(this, bonusText(vip_add, VipPower.REBORN, unit), me().vip_level);

    repeat(this.itemLayout, packLayout, knownPacks, (node, { goodsId, bonus }) => {
      const button = showPack(node, goodsId, { bonus });
      // Replaces the contents that `showPack` loads, because they don't include the VIP bonus.
      showProps(fieldsOf(node, packLayout).rewards, withBonus(contentOf(goodsId) ?? [], vip_add));
      this.bindGoods(button, goodsId, { tips: D.shopGoods[goodsId]?.goods_info });
    });
  }
}

/** The second item of each pack is an amount of coins or crystals. */
const CURRENCY_INDEX = 1;

/** Returns the name of the currency that the goods contain. */
function currencyNameIn(goodsId: number): string {
  const amount = contentOf(goodsId)?.[CURRENCY_INDEX];
  return currencyOfItem(amount?.prop_id ?? COINS).name;
}

/** Adds the VIP bonus, in percent, to the amount of coins or crystals in a pack. */
function withBonus(props: readonly Prop[], percent: number): Prop[] {
  return props.map((prop, index) => {
    if (index !== CURRENCY_INDEX) return prop;
    return { ...prop, prop_num: Math.round((Number(prop.prop_num) * (100 + percent)) / 100) };
  });
}

/**
 * Returns a text with the coins that the player's ready hand may still win; empty if the hand isn't ready, and in all
 * games but two.
 */
function possibleWinText(): string {
  const gamesWithValues: number[] = [GAME_ID.dbxl_ma_jiang, GAME_ID._12sx_ma_jiang];
  if (!gamesWithValues.includes(globalData.gameID)) return '';

  const { isTing: isReady, tingArr: winningTilesByDiscard } = (globalData.gameData ?? {}) as ReadyHand;
  const winningTiles = winningTilesByDiscard?.get(NO_DISCARD)?.paiArr;
  if (!isReady || !winningTiles) return '';

  const room = D.roomRule[globalData.goldSiteID];
  if (!room) return '';

  return winEstimateText(winningTiles, room.golddeposit || DEFAULT_STAKE);
}

/** The key in `tingArr` for a hand that is ready without another discard. */
const NO_DISCARD = 0;

/**
 * The part of the table's state that says which tiles would complete the player's hand. `tingArr` lists them for each
 * tile that the player could discard.
 */
interface ReadyHand {
  isTing?: boolean;
  tingArr?: Map<number, { paiArr?: WinningTile[] }>;
}
