import { globalData } from '../../core/state/GlobalData.ts';
import { parseRemoteJson } from '../../core/tools/remoteJson.ts';
import { watchAd } from '../../core/tools/watchAd.ts';
import type { Node } from '../../engine/Node.ts';
import { ruleBtn } from '../../hall/activities/base/activityWindow.ts';
import { hub } from '../../hub.ts';
import { AdSceneType } from '../../net/commercials/AdSceneType.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { group, rich, text } from '../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../ui/kit/elements/buttons.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { tabs } from '../../ui/kit/elements/inputs.ts';
import { repeat } from '../../ui/kit/elements/repeat.ts';
import { rewardCell } from '../../ui/kit/elements/rewards.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { card, tray } from '../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { buyBtn } from '../../ui/shop/buyBtn.ts';
import { BattleUtils } from '../model/BattleUtils.ts';
import { GameModel } from '../model/GameModel.ts';
import { E_ITEM_TYPE, E_TIME_TYPE, itemConfig, SONG_JING } from '../model/itemConfig.ts';
import type { Goods } from '../model/RoleData.ts';
import { battleConnection } from '../net/BattleConnection.ts';
import { battleServer } from '../net/schema.ts';
import { CARD_RULES_TEXT, heldText, strengthOf, titleOf } from './blessing.ts';
import { CARD_KINDS, KIND_NAMES } from './kinds.ts';
import { offerFormOf } from './OfferForm.ts';
import { showItem } from './showItem.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiActGameArtifact: uiActGameArtifact;
  }
}

const SIZE = [1060, 600] as const;

const offerCard = card(
  { size: [300, 250] },
  {
    'title@Label': text('', { at: [0, 98], fontSize: 26, weight: 900, color: '#7C0F18' }),
    'icons@': autoLayout({ at: [0, 28], layout: { spacingX: 12 } }, {}),
    'held@Label': text('', { at: [0, -36], fontSize: 20 }),
    'purchased@Label': text('已拥有', { at: [0, -90], fontSize: 26, weight: 700, color: '#128562' }),
    'buy@BtnBuyComp': buyBtn({ at: [0, -88], size: [230, 62] }),
  },
);

const awardCell = group(
  { size: [110, 130] },
  { 'cell@': rewardCell({ at: [0, 12], side: 88 }), 'count@Label': text('', { at: [0, -50], fontSize: 20 }) },
);

const layout = dialog(
  { size: SIZE, title: '牌局赐福' },
  {
    'kinds@ToggleContainer': tabs(
      CARD_KINDS.map((kind) => `${KIND_NAMES[kind]}卡`),
      { at: [0, 186], tab: [190, 54] },
    ),
    'shops@': autoLayout({ at: [0, 20], layout: { spacingX: 22 } }, {}),
    'rewardBox@RichText': rich('', { at: [0, -126], fontSize: 22, weight: 700 }),
    advert: tray(
      { at: [0, -206], size: [980, 130] },
      {
        'awards@': autoLayout({ at: [-360, 0], layout: { spacingX: 10 } }, {}),
        'lb_awards@Label': text('', { at: [30, 18], size: [430, 30], fit: 'shrink', fontSize: 22, weight: 700 }),
        'lb_left@Label': text('', { at: [30, -20], fontSize: 20 }),
        'btn_ad@': btn('看广告', { color: 'jade', at: [370, 0], size: [190, 68], icon: 'art://glyph-play' }),
      },
    ),
    'btn_rule@': ruleBtn({ at: [-480, 256] }),
    'btn_close@': closeBtn(),
  },
);

/** The items that an advertisement gives, and how many times a day it can be watched. */
interface Advert {
  awards: readonly Goods[];
  max: number;
}

interface Status {
  /** The advertisements, by slot. Two kinds of cards share one slot. */
  day_limit: Record<number, Advert | undefined>;
  /** The number of advertisements watched today, by `advertType`. */
  gets: Record<number, { count: number } | undefined>;
  /**
   * For each kind of card, the shop's ids of the goods on sale. `content` lists the items that each of these goods
   * contains.
   */
  mall_ids: readonly (readonly number[])[];
  content: readonly (readonly (readonly Goods[])[])[];
}

/** The advertisement slot for each kind of card. */
const ADVERT_SLOTS: Record<number, number | undefined> = {
  [E_ITEM_TYPE.JIAN_MIAN]: 0,
  [E_ITEM_TYPE.BAO_JI]: 0,
  [E_ITEM_TYPE.JIA_BEI]: 2,
  [E_ITEM_TYPE.PO_FAN]: 2,
};

const NO_OFFERS: Status = { day_limit: {}, gets: {}, mall_ids: [], content: [] };

const isPermanent = (itemId: number) => itemConfig[itemId]?.timeType === E_TIME_TYPE.PERMANENT;

/**
 * Window that offers cards for the battle rooms, one kind at a time. Players can buy them or watch advertisements for
 * them.
 */
@window('battle_offers://uiActGameArtifact', layout)
export class uiActGameArtifact extends offerFormOf(layout) {
  private status = NO_OFFERS;

  override init(node: Node): void {
    super.init(node);
    this.kinds.chosen.on((_, index) => {
      GameModel.role.itemType = CARD_KINDS[index]!;
      this.draw();
    });

    UIEventListener.Get(this.btn_ad).Click(() => this.watchAdvert());
    UIEventListener.Get(this.btn_rule).Click(() => {
      showForm('UiActRule', { title: '赐福说明', text: CARD_RULES_TEXT });
    });
  }

  override reload(status: string): void {
    // The server may omit `gets` if the player has watched no advertisement today, and everything if it has no offers.
    this.status = { ...NO_OFFERS, ...parseRemoteJson(status || '{}') };
    this.kinds.chooseSilently(CARD_KINDS.indexOf(GameModel.role.itemType));
    this.draw();
  }

  /** Fetches the current offers, for example when a new day has begun. No error is shown if the connection is down. */
  override renew(): void {
    battleConnection.send(battleServer.C2s_Event_condition, { name: 'ad_blessing', req: '' });
  }

  private get kind(): number {
    return GameModel.role.itemType;
  }

  /** Slot of the advertisement for the chosen kind of card. */
  private get advertSlot(): number {
    return ADVERT_SLOTS[this.kind]!;
  }

  private draw(): void {
    // The server's lists leave out kind 0 (no kind), so they begin with kind 1.
    const kindIndex = this.kind - 1;
    const goodsIds = this.status.mall_ids[kindIndex] ?? [];
    const contents = this.status.content[kindIndex] ?? [];

    this.rewardBox.text = '';
    repeat(this.shops, offerCard, goodsIds, (node, goodsId, goodsIndex) => {
      this.showOffer(node, goodsId, contents[goodsIndex] ?? []);
    });

    this.updateAdvert();
  }

  /** Shows an offer, which consists of one or more cards and perhaps coins. */
  private showOffer(node: Node, goodsId: number, goods: readonly Goods[]): void {
    const parts = fieldsOf(node, offerCard);
    const coins = goods.find(({ id }) => id === SONG_JING);
    const items = goods.filter(({ id }) => id !== SONG_JING);
    const [firstItem] = items;
    if (!firstItem) return;

    parts.title.text = titleOf(firstItem);
    if (coins && isPermanent(firstItem.id)) this.showBonusCoins(coins.num);

    // There is space for two items.
    const shownItems = items.slice(0, 2);
    const now = globalData.getServerTime() / 1000;
    repeat(parts.icons, rewardCell({ side: 88 }), shownItems, (cell, { id }) => showItem(cell, id, strengthOf(id)));
    parts.held.text = shownItems.map(({ id }) => heldText(id, now)).join('  ');

    // An item that the player has permanently can't be bought again.
    const isOwned = items.some(({ id }) => isPermanent(id) && GameModel.role.getBackpackInfoByID([id]).size > 0);
    this.bindGoods(parts.buy, goodsId);
    parts.buy.node.active = !isOwned;
    parts.purchased.node.active = isOwned;
  }

  /** Shows how many coins come with a permanent card. */
  private showBonusCoins(amount: number): void {
    const sum = BattleUtils.numToTxtForM(amount);
    this.rewardBox.text = `<color=#43190F>购买终身${KIND_NAMES[this.kind]}卡，额外再赠送</color><color=${INK.warning}>${sum}松晶</color>`;
  }

  // ---- advertisements

  /** The server's number for the advertisement, which is also the key in `gets`. */
  private get advertType(): number {
    return this.advertSlot + 1;
  }

  /** How many more times the player can watch the advertisement today. */
  private get advertsLeft(): number {
    const { day_limit, gets } = this.status;
    return (day_limit[this.advertSlot]?.max ?? 0) - (gets[this.advertType]?.count ?? 0);
  }

  private updateAdvert(): void {
    const { awards = [], max = 0 } = this.status.day_limit[this.advertSlot] ?? {};
    const knownAwards = awards.filter(({ id }) => itemConfig[id]);
    const awardTexts = knownAwards.map(({ id, num }) => `${num}次${itemConfig[id]!.title}`);

    this.lb_awards.text = `看广告可获得${awardTexts.join('、')}`;
    this.lb_left.text = `今日剩余 ${this.advertsLeft}/${max}次`;
    repeat(this.awards, awardCell, knownAwards, (node, { id }) => {
      const { cell, count } = fieldsOf(node, awardCell);
      const ownedItem = GameModel.role.getBackpackInfoByID([id]).get(id);
      showItem(cell, id, strengthOf(id));
      count.text = `${ownedItem?.num ?? 0}次`;
    });
  }

  private watchAdvert(): void {
    if (this.advertsLeft <= 0) {
      hub.UiToast.showToast('次数已用完');
      return;
    }
    const sendBonus = () => GameModel.role.sendEventBonus('ad_blessing', JSON.stringify({ type: this.advertType }));
    watchAd(AdSceneType.ad_9, sendBonus, { skipped: '您已跳过广告，无法获得', owner: this });
  }

  protected override onItemsChanged(): void {
    this.draw();
  }

  /** Redraws instead of closing the window, because there is more to buy. */
  protected override onBought(): void {
    this.draw();
  }
}
