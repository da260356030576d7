import { D } from '../../core/config/D.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import { countDownByClock } from '../../engine/countDown.ts';
import type { Node } from '../../engine/Node.ts';
import { plaque } from '../../hall/activities/gifts/base/giftBackground.ts';
import { giftPage, giftWindow, offerTitle } from '../../hall/activities/gifts/base/giftPage.ts';
import { offerClock } from '../../hall/activities/gifts/base/offerClock.ts';
import { hub } from '../../hub.ts';
import { showQuestion } from '../../net/questions.ts';
import { closesAfterHand } from '../../table/families/closesAfterHand.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { image, text } from '../../ui/kit/elements/basic.ts';
import { repeat } from '../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { card } from '../../ui/kit/elements/surfaces.ts';
import { fieldsOf, withOwnFields } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { buyBtn } from '../../ui/shop/buyBtn.ts';
import { BattleUtils } from '../model/BattleUtils.ts';
import { GameModel } from '../model/GameModel.ts';
import { itemConfig } from '../model/itemConfig.ts';
import { battleConnection } from '../net/BattleConnection.ts';
import { battleServer } from '../net/schema.ts';
import { offerFormOf } from './OfferForm.ts';
import { itemPicture } from './showItem.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiGamebgbjgpochangift: uiGamebgbjgpochangift;
  }
}

const extraRow = withOwnFields((y: number) =>
  autoLayout(
    { at: [0, y], layout: { spacingX: 8 } },
    { 'icon@Sprite': image(null, { size: [34, 34] }), 'words@Label': text('', { fontSize: 22 }) },
  ),
);

const offerCard = card(
  { size: [290, 330] },
  {
    plaque: image(plaque([200, 44], 'ruby'), { at: [0, 133] }),
    'num@Label': text('', { at: [0, 134], fontSize: 26, weight: 900, color: '#ffffff' }),
    crystal: image('art://item-pine-crystals', { at: [0, 70], size: [84, 84] }),
    'giftgold@Label': text('', {
      at: [0, -4],
      size: [260, 50],
      fit: 'shrink',
      fontSize: 42,
      weight: 900,
      color: INK.warning,
    }),
    'baoji@': extraRow(-44),
    'baopei@': extraRow(-82),
    'btn_buy@BtnBuyComp': buyBtn({ at: [0, -132], size: [240, 66], fontSize: 28 }),
  },
);

const page = giftPage(
  { size: [1000, 520], color: 'ruby', motif: 'rays', light: [0, 120] },
  {
    'title@Label': offerTitle('', 'ruby', { at: [0, 206] }),
    'loss@Label': text('', { at: [-330, 206], fontSize: 28, weight: 700, color: INK.cream }),
    'clock@': offerClock({ at: [330, 206], size: [210, 44] }),
    'itemroot@': autoLayout({ at: [0, -36], layout: { spacingX: 24, room: 918 } }, {}),
  },
);

interface AwardItem {
  id?: number;
  num: number;
}

/** The content of a pack: coins, and perhaps cards that raise wins and cards that cover losses. */
type Award = readonly [coins: AwardItem, critCards?: AwardItem | null, coverCards?: AwardItem | null];

interface Pack {
  award: Award;
  /** The factor shown above the pack. */
  factor: number | undefined;
  /** The shop's id of the pack. */
  goodsId: number;
}

/** Offer from the server. Each list has one entry for each pack. */
interface Offer {
  conf: {
    /** The contents of the packs. If they are absent, the window closes. */
    award?: readonly Award[] | null;
    /** The factors shown above the packs, and those shown instead after a win. Without any, the window closes. */
    rate?: readonly number[] | null;
    win_multiple?: readonly number[];
    /** The shop's ids of the coin packs in the offer. */
    recharge: readonly number[];
  };
  /** How many coins the player has lost or won in this hand. May be absent if there are none. */
  all_return?: number;
}

const TITLES: Record<string, string | undefined> = {
  comeout_back: '重出江湖',
  lose_back: '王者归来',
  winner_takes_all: '胜者为王',
};
const { numToTxtForM } = BattleUtils;

/** Window that offers coins to a player who has run out of them during a hand, or who has just lost or won a hand. */
@giftWindow('battle_offers://uiGamebgbjgpochangift', page)
export class uiGamebgbjgpochangift extends closesAfterHand(offerFormOf(page)) {
  declare btn_close: Node;
  /** The coins in the largest pack, which a player who declines the offer misses. */
  private forgoneCoins = 0;
  /** True if the player has run out of coins, and has to buy some to play on. */
  private isComeback = false;
  private isQuestionOpen = false;
  private stopCountdown = () => {};

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_close).Click(() => this.renshu(), AudioName.btnclose);
  }

  override reload({ name, status }: { name: string; status: string }): void {
    const { conf, all_return: handCoins = 0 }: Offer = JSON.parse(status);
    const kind = name.replace('_newplayer', '');
    const hasWon = kind === 'winner_takes_all';
    const hasLost = !hasWon && handCoins > 0;

    this.isComeback = kind === 'comeout_back';
    this.title.text = TITLES[kind] ?? '';
    this.loss.text = hasLost ? `输：${numToTxtForM(handCoins)}` : '';

    const packs = availablePacks(conf, hasWon);
    const largestPack = packs.at(-1);
    if (!largestPack) {
      this.hide();
      return;
    }

    const [coinsInLargestPack] = largestPack.award;
    this.forgoneCoins = handCoins + coinsInLargestPack.num;

    repeat(this.itemroot, offerCard, packs, (node, pack) => this.showPack(node, pack, handCoins));
    this.startCountdown();
  }

  /** Shows a pack. The sum on it includes `handCoins`, the coins that the player has lost or won in the hand. */
  private showPack(node: Node, { award, factor, goodsId }: Pack, handCoins: number): void {
    const [coins, critCards, coverCards] = award;
    const parts = fieldsOf(node, offerCard);

    parts.num.text = `${factor}倍`;
    parts.giftgold.text = numToTxtForM(handCoins + coins.num);
    showIncludedCards(parts.baoji, critCards);
    showIncludedCards(parts.baopei, coverCards);
    this.bindGoods(parts.btn_buy, goodsId);
  }

  /** Shows how long a player without coins can still come back. */
  private startCountdown(): void {
    this.stopCountdown();
    this.clock.active = this.isComeback;
    if (!this.isComeback) return;

    const showTimeLeft = (left: number) => {
      this.left.text = `倒计时：${left}秒`;
    };

    const onTimeUp = () => {
      // Don't give up while a payment is in progress: the server waits a little longer for it.
      if (!this.isOrdering) this.surrender();
    };

    const seconds = battleConnection.secondsUntil(GameModel.battleData.ruinEnds);
    this.stopCountdown = countDownByClock(seconds, showTimeLeft, onTimeUp);
  }

  /** Gives up the hand, either by the player's choice or because the time has run out. */
  private surrender(): void {
    battleConnection.send(battleServer.C2s_Game_end);
    this.hide();
  }

  /** Asks whether the player really declines the offer. */
  renshu(): void {
    const coinsText = `${numToTxtForM(this.forgoneCoins)}松晶`;
    const question = this.isComeback
      ? { message: `放弃重出江湖，本次您将失去${coinsText}的机会！`, cancel: '认输' }
      : { message: `您确定要放弃${coinsText}吗？`, cancel: '放弃' };

    const keepOffer = () => {
      this.isQuestionOpen = false;
    };

    const declineOffer = () => {
      this.isQuestionOpen = false;
      if (this.isComeback) this.surrender();
      else this.hide();
    };

    this.isQuestionOpen = true;
    showQuestion({ ...question, ok: '去购买', backConfirms: true }, keepOffer, declineOffer, keepOffer);
  }

  override onPlayHideEnd(): void {
    super.onPlayHideEnd();
    this.stopCountdown();
    if (this.isQuestionOpen) hub.uiManager.HideFrm('UiHallTip');
    this.isQuestionOpen = false;
  }
}

/** Returns the packs of an offer that the shop sells, or none if the server hasn't sent their contents or factors. */
function availablePacks({ award: awards, rate, win_multiple, recharge }: Offer['conf'], hasWon: boolean): Pack[] {
  const factors = (hasWon && win_multiple) || rate;
  if (!awards || !factors) return [];

  const packs = awards.map((award, index) => ({ award, factor: factors[index], goodsId: recharge[index]! }));
  return packs.filter(({ goodsId }) => D.shopGoods[goodsId]);
}

/** Shows the cards of one kind in a pack. Hides the row if there are none. */
function showIncludedCards(row: Node, item: AwardItem | null | undefined): void {
  row.active = !!item?.id;
  if (!item?.id) return;

  const { icon, words } = fieldsOf(row, extraRow);
  icon.picture = pictureAt(itemPicture(item.id));
  words.text = `${itemConfig[item.id]?.title.replace('无限', '') ?? ''}x${item.num}次`;
}
