import { D, rowsOf } from '../../../core/config/D.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { report } from '../../../core/events/report.ts';
import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { hub } from '../../../hub.ts';
import { AdSceneType } from '../../../net/commercials/AdSceneType.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { group, image, screen, text } from '../../../ui/kit/elements/basic.ts';
import { roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { badge, dot, showDotCount } from '../../../ui/kit/elements/marks.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { buildNode, fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { buyAndUseProp, earnByAdvert, type PropPayment, useOwnedProp } from '../../shared/payProp.ts';
import { usesLeft, waitForItems } from '../../shared/useUp.ts';
import { mjxxl_prop_id } from '../mjxxl_prop_id.ts';
import { mjxxlStrengthManager } from '../mjxxlStrengthManager.ts';
import { findSets } from '../rules/moves.ts';
import { currentDesk, type gameDesk_mjxxl } from './gameDesk_mjxxl.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    mjxxlPropRoot: mjxxlPropRoot;
  }
}

interface Prop {
  /** The advertisement that the player can watch to get the prop. The undo prop has none. */
  advert?: number;
  /**
   * If true, the prop is only offered where the level allows it, and it can only be used a limited number of times in a
   * game.
   */
  isCounted: boolean;
  /** Returns why using the prop would have no effect now, or an empty string. */
  problem?(desk: gameDesk_mjxxl): string;
  use(desk: gameDesk_mjxxl): unknown;
}

const { tip, exchange, shuffle, undo } = mjxxl_prop_id;
const { ad_43, ad_44, ad_45 } = AdSceneType;

const PROPS: Record<number, Prop> = {
  [tip]: {
    advert: ad_44,
    isCounted: true,
    problem: ({ data }) => (findSets(data!.game).length ? '' : '没有可消除的牌'),
    use: (desk) => desk.use_tip(),
  },
  [exchange]: { advert: ad_45, isCounted: true, use: (desk) => desk.use_exchange() },
  [shuffle]: { advert: ad_43, isCounted: true, use: (desk) => desk.use_shuffle() },
  [undo]: {
    isCounted: false,
    problem: ({ data }) => (data!.steps.isEmpty ? '暂无可回退的操作' : ''),
    use: (desk) => desk.use_undo(),
  },
};

const goodsOf = (id: number): number => rowsOf(D.xxlItem).findLast((row) => row.id === id)?.shopId ?? 0;

const slot = (icon: string, name: string, y: number) =>
  group(
    { at: [0, y], size: [110, 118] },
    {
      'button@': roundBtn(icon, { size: [78, 78], iconSize: 56, at: [0, 12] }),
      name: text(name, { at: [0, -40], fontSize: 20, weight: 700, color: INK.cream }),
      'count@': dot({ number: '', at: [30, 42], hidden: true }),
      'advert@': badge('广告', 'jade', { at: [24, 44], size: [52, 28], hidden: true }),
      'price@': darkPanel(
        { at: [22, 44], size: [66, 30], radius: 15, hidden: true },
        {
          icon: image('art://item-diamond', { at: [-16, 0], size: [26, 26] }),
          'cost@Label': text('', { at: [14, 0], fontSize: 20, weight: 900, color: INK.sum }),
        },
      ),
    },
  );
const slotLayout = slot('', '', 0);

const layout = screen({ 'right@': group({ size: [110, 520], edge: { right: 14 } }, {}) });

/** The buttons of the props (helping items such as a hint), from top to bottom. */
const SLOTS = [
  { id: tip, nodeName: 'btn_prop_tip', icon: 'art://item-hint', label: '提示' },
  { id: exchange, nodeName: 'btn_prop_exchange', icon: 'art://item-exchange', label: '换牌' },
  { id: shuffle, nodeName: 'btn_prop_shuffle', icon: 'art://item-shuffle', label: '洗牌' },
  { id: undo, nodeName: 'btn_prop_undo', icon: 'art://item-undo', label: '撤回' },
] as const;
const TOP_SLOT_Y = 186;
const SLOT_HEIGHT = 124;

/**
 * Shows the props (helping items) next to the tiles, and how many of each the player has or what the next use costs.
 */
@window('ui_mjxxl://mjxxlPropRoot', layout)
export class mjxxlPropRoot extends formOf(layout) {
  /** The slot of each prop, by item ID. */
  private readonly slots = new Map<number, Node>();

  override init(node: Node): void {
    super.init(node);
    for (const [index, { id, nodeName, icon, label }] of SLOTS.entries()) {
      const slotNode = buildNode(slot(icon, label, TOP_SLOT_Y - SLOT_HEIGHT * index), nodeName, this.right);
      this.slots.set(id, slotNode);
      UIEventListener.withSharedCooldown(fieldsOf(slotNode, slotLayout).button).Click(() => void this.onClickProp(id));
    }
  }

  private get data() {
    return currentDesk().data!;
  }

  override reload(): void {
    const isAllowed = this.data.rules.Whethertouse === 1;
    for (const [id, slotNode] of this.slots) slotNode.active = isAllowed || !PROPS[id]!.isCounted;
    this.refreshPropCount();
    this.cancel_shake();
  }

  @listen_method(EventName.on_bag_itemChange)
  refreshPropCount(): void {
    if (!currentDesk()?.data) return;

    for (const [id, slotNode] of this.slots) {
      const { button, count, advert, price, cost } = fieldsOf(slotNode, slotLayout);
      const remainingUses = usesLeft(id);
      const goods = D.shopGoods[goodsOf(id)];

      // Each button shows one of three things: how many the player has, that an advertisement gives one, or the price.
      showDotCount(count, remainingUses);
      advert.active = !remainingUses && this.canWatchAdvert(id);
      price.active = !remainingUses && !advert.active && !!goods;
      for (const sprite of button.componentsBelow(Sprite)) sprite.grey = this.isUsedUp(id);

      cost.text = `${goods?.goods_price ?? ''}`;
    }
  }

  private canWatchAdvert(id: number): boolean {
    const { prop_use_count_by_ad: useCounts, rules } = this.data;
    const hasAdvert = !!PROPS[id]!.advert;
    const useCount = useCounts[id] ?? 0;
    const maxUses = rules.adNum?.[id] ?? 0;
    return hasAdvert && useCount < maxUses;
  }

  /** Whether the player has used a prop as often as this game allows. */
  private isUsedUp(id: number): boolean {
    const { prop_use_count: useCounts, rules } = this.data;
    const useCount = useCounts[id] ?? 0;
    const maxUses = rules.itemIdNum?.[id] ?? 0;
    return useCount >= maxUses;
  }

  /** Returns why a prop can't be used now, or an empty string. */
  private problemOf(id: number): string {
    if (this.data.exchange_pais) return '当前换牌道具正在使用中！';
    if (this.isUsedUp(id)) return '当前道具使用次数超出本局最大次数！';

    return PROPS[id]!.problem?.(currentDesk()) ?? '';
  }

  private async onClickProp(id: number): Promise<void> {
    const { data } = this;
    const areItemsLoaded = await waitForItems();
    const isSameGame = data === currentDesk()?.data;
    if (!areItemsLoaded || !isSameGame || !currentDesk().mayTouch) return;

    const problem = this.problemOf(id);
    if (problem) hub.UiToast.showToast(problem, 2);
    else if (usesLeft(id) > 0) void this.payAndUse(id, useOwnedProp);
    else if (this.canWatchAdvert(id)) this.watchAdvert(id);
    else void this.payAndUse(id, buyAndUseProp);
  }

  /** Pays for one use of a prop with `useOwnedProp` or `buyAndUseProp`, and then uses it. */
  private async payAndUse(id: number, payMethod: typeof buyAndUseProp): Promise<void> {
    const { data } = this;
    const desk = currentDesk();
    // The player may start another game while the payment is pending.
    const isSameGame = () => data === currentDesk()?.data;

    const payment: PropPayment = {
      goodsId: goodsOf(id),
      takeFromBag: () => mjxxlStrengthManager.propUse({ prop_id: id, prop_num: 1 }),
    };
    const isPaid = await payMethod(payment, {
      lock: () => desk.paymentLocks.add(),
      canUse: () => isSameGame() && desk.mayTouch && !this.problemOf(id),
    });

    const isStillPlaying = isSameGame() && !data.is_game_end;
    if (isPaid && isStillPlaying) this.to_use_prop(id);
  }

  /** Shows an advertisement, and uses the prop once the player has watched it. */
  private watchAdvert(id: number): void {
    const { data } = this;
    const release = currentDesk().lockGame();
    const onEarned = () => {
      const isSameGame = data === currentDesk()?.data;
      if (isSameGame) {
        const { prop_use_count_by_ad: useCounts } = data;
        useCounts[id] = (useCounts[id] ?? 0) + 1;
        this.to_use_prop(id);
      }
      release();
    };
    earnByAdvert(PROPS[id]!.advert!, this, onEarned, release);
  }

  /** Uses a prop that the player has paid for. */
  private to_use_prop(id: number): void {
    const prop = PROPS[id]!;
    const desk = currentDesk();
    if (prop.isCounted) {
      const { prop_use_count: useCounts } = this.data;
      useCounts[id] = (useCounts[id] ?? 0) + 1;
      report('c_match3item_decrease', { ...desk.analyticsFields, item_id: id });
      this.shake(id);
    }

    prop.use(desk);
    this.refreshPropCount();
  }

  // ---- the prop in use

  /** Shakes the button of a prop until `cancel_shake` is called. */
  private shake(id: number): void {
    this.cancel_shake();
    const { button } = fieldsOf(this.slots.get(id)!, slotLayout);
    tween(button).to(0.1, { angle: 10 }).to(0.2, { angle: -10 }).to(0.1, { angle: 0 }).forever().start();
  }

  cancel_shake(): void {
    for (const slotNode of this.slots.values()) {
      const { button } = fieldsOf(slotNode, slotLayout);
      stopTweens(button);
      button.angle = 0;
    }
  }
}
