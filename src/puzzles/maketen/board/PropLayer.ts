import { AppConfig } from '../../../core/config/AppConfig.ts';
import { D } from '../../../core/config/D.ts';
import { combineStops } from '../../../core/events/combineStops.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName, EventUIBase } from '../../../core/events/EventName.ts';
import { report } from '../../../core/events/report.ts';
import type { Stop } from '../../../engine/clock.ts';
import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { hub } from '../../../hub.ts';
import { AdSceneType } from '../../../net/commercials/AdSceneType.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { setText } from '../../../ui/kit/elements/basic.ts';
import { showDotCount } from '../../../ui/kit/elements/marks.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import {
  buyAndUseProp,
  earnByAdvert,
  GotBy,
  isUseLimitReached,
  type PropPayment,
  useOwnedProp,
} from '../../shared/payProp.ts';
import { usesLeft, waitForItems } from '../../shared/useUp.ts';
import { c10_prop_id } from '../c10_prop_id.ts';
import { canShuffle, revealableTiles } from '../rules/moves.ts';
import type { c10ttlGameDesk } from './c10ttlGameDesk.ts';
import { type DeskUi, slotLayout } from './layout.ts';

/**
 * Rows of `Client_Config`: the goods for each prop (helping item), and how long the player has to be idle before the
 * hint is pointed out, in seconds.
 */
const GOODS_ROW = 29;
const IDLE_ROW = 33;
const DEFAULT_IDLE_SECONDS = 10;
/** Vertical positions of the button that buys a prop: alone, and below the one for an advertisement. */
const BUY_BUTTON_Y = { alone: 0, belowAdvert: -32 };

/** `goodsAt` is the position of a prop's goods in the configuration, `event` and `type` are names in analytics. */
const PROPS = {
  exchange: { scene: AdSceneType.ad_35, goodsAt: 0, event: 'c_coushi_swap', type: 'swap_type' },
  look: { scene: AdSceneType.ad_34, goodsAt: 2, event: 'c_coushi_toushi', type: 'toushi_type' },
  tip: { scene: AdSceneType.ad_36, goodsAt: 4, event: 'c_coushi_tips', type: 'tips_type' },
} as const;
type PropName = keyof typeof PROPS;
const PROP_NAMES = Object.keys(PROPS) as PropName[];

export const goodsIdOf = (name: PropName): number => D.Client_Config[GOODS_ROW]?.globalArry?.[PROPS[name].goodsAt] ?? 0;

/** Describes how one use of a prop is paid for. */
export const paymentFor = (name: PropName): PropPayment => ({
  goodsId: goodsIdOf(name),
  isAllowed: () => hub.GC10ttlService.get_usepRropLeaveCount(c10_prop_id[name]),
  takeFromBag: () => hub.GC10ttlService.propUse({ prop_id: c10_prop_id[name], prop_num: 1 }),
});

export const canWatchAdvert = (name: PropName): boolean => !!D.adConfig[1000 * AppConfig.ApkID + PROPS[name].scene];

/**
 * Returns how long the player has to be idle before the hint is pointed out. The configuration lists the item ID of
 * each prop, followed by its idle time in seconds.
 */
function idleSecondsUntilHint(): number {
  const idsAndSeconds = D.Client_Config[IDLE_ROW]?.globalArry ?? [];
  const idIndex = idsAndSeconds.indexOf(c10_prop_id.tip);
  const seconds = idIndex < 0 ? 0 : idsAndSeconds[idIndex + 1];
  return seconds || DEFAULT_IDLE_SECONDS;
}

/** The buttons of the props (helping items) next to the tiles. */
export class PropLayer {
  private cancelHint: Stop = () => {};

  constructor(
    private readonly ui: DeskUi,
    private readonly desk: c10ttlGameDesk,
  ) {
    for (const name of PROP_NAMES) {
      const { button, advert, buy } = this.slotParts(name);
      UIEventListener.Get(button).Click(() => void this.onPropTapped(name));
      UIEventListener.Get(advert).Click(() => this.watchAdvert(name));
      UIEventListener.Get(buy).Click(() => void this.payAndUse(name, buyAndUseProp));
    }
  }

  wake(): Stop {
    return combineStops(
      eventMananger.AddListener(EventName.on_bag_itemChange, () => {
        // Each game shows the current numbers when it begins.
        if (this.desk.game) this.updateProps();
      }),
      eventMananger.AddListener(EventName.on_uibase_event, (...[kind]) => {
        // Windows also open without the player, for example for each pair that the opponent removes.
        if (kind === EventUIBase.on_ui_click) this.sch_tips();
      }),
      () => this.init_tips_guide(),
    );
  }

  private slotParts(name: PropName) {
    return fieldsOf(this.ui[name], slotLayout);
  }

  init(): void {
    this.hideOptions();
    this.updateProps();
  }

  /** Updates how many of each prop (helping item) the player has. The props are hidden in games that allow none. */
  updateProps(): void {
    const arePropsAllowed = this.arePropsAllowed();
    for (const name of PROP_NAMES) {
      this.ui[name].active = arePropsAllowed;
      this.updateSlot(name);
    }
  }

  private updateSlot(name: PropName): void {
    const { count, advert, buy } = this.slotParts(name);
    showDotCount(count, usesLeft(c10_prop_id[name]));

    // The two ways to get more: an advertisement and a purchase.
    advert.active = canWatchAdvert(name);
    buy.y = advert.active ? BUY_BUTTON_Y.belowAdvert : BUY_BUTTON_Y.alone;
    setText(buy, `${D.shopGoods[goodsIdOf(name)]?.goods_price ?? 0}钻石`);
  }

  /**
   * The endless game has no props (helping items). In other games against players, the props are hidden after the end.
   */
  private arePropsAllowed(): boolean {
    const { isEndless, isAgainstOthers } = this.desk.game_Data;
    if (isEndless || (isAgainstOthers && !this.desk.isPlaying)) return false;
    return !!D.Client_Config[GOODS_ROW] && hub.GC10ttlService.getPropOnOff();
  }

  hideOptions(): void {
    for (const name of PROP_NAMES) this.slotParts(name).ways.active = false;
  }

  private async onPropTapped(name: PropName): Promise<void> {
    if (this.warnIfUseless(name)) return;

    const isSameRound = this.desk.trackRound();
    const areItemsLoaded = await waitForItems();
    if (!areItemsLoaded || !isSameRound()) return;

    if (usesLeft(c10_prop_id[name]) > 0) void this.payAndUse(name, useOwnedProp);
    else void this.offerOptions(name);
  }

  /** Shows a player who has none of a prop how to get one, unless the game allows no more uses. */
  private async offerOptions(name: PropName): Promise<void> {
    const { ways: options } = this.slotParts(name);
    const isSameRound = this.desk.trackRound();

    // Another tap on the same prop only closes its options.
    const wereOpen = options.active;
    this.hideOptions();
    if (wereOpen) return;

    const isLimitReached = await isUseLimitReached(paymentFor(name));
    if (isLimitReached) return;

    // The player may have opened the options of another prop in the meantime, so close them again.
    this.hideOptions();
    options.active = isSameRound() && this.desk.isPlaying;
  }

  /** Shows an advertisement, and uses the prop once the player has watched it. */
  private watchAdvert(name: PropName): void {
    this.hideOptions();
    if (this.warnIfUseless(name)) return;

    const resumeGame = this.pauseGame();
    const onEarned = () => {
      void hub.GC10ttlService.req_tellServerPlayAd(c10_prop_id[name]);
      const isStillPlaying = resumeGame();
      if (isStillPlaying) this.useProp(name, GotBy.advert);
    };
    earnByAdvert(PROPS[name].scene, this.desk, onEarned, resumeGame);
  }

  /** Pays for one use of a prop with `useOwnedProp` or `buyAndUseProp`, and then uses it. */
  private async payAndUse(name: PropName, payMethod: typeof buyAndUseProp): Promise<void> {
    this.hideOptions();
    if (this.warnIfUseless(name)) return;

    const isSameRound = this.desk.trackRound();
    const canUse = () => isSameRound() && this.desk.isAtRest && !this.problemOf(name);
    const paidWith = await payMethod(paymentFor(name), { lock: () => this.desk.lockBoard(), canUse });

    const isStillPlaying = isSameRound() && this.desk.isPlaying;
    if (paidWith && isStillPlaying) this.useProp(name, paidWith);
  }

  /**
   * Locks the board and stops the clock until the returned function is called. That function returns whether the same
   * game is still being played.
   */
  private pauseGame(): () => boolean {
    const { desk } = this;
    const isSameRound = desk.trackRound();
    const release = desk.lockBoard();
    desk.topLayer.close_timeout();

    return () => {
      release();
      const isStillPlaying = isSameRound() && desk.isPlaying;
      if (isStillPlaying) desk.topLayer.showTimeNode();
      return isStillPlaying;
    };
  }

  private warnIfUseless(name: PropName): boolean {
    const problem = this.desk.isAtRest ? this.problemOf(name) : '此过程无法使用道具';
    if (problem) hub.UiToast.showToast(problem);
    return !!problem;
  }

  /** Returns why using a prop would have no effect now, or an empty string. */
  private problemOf(name: PropName): string {
    const game = this.desk.game!;
    if (name === 'exchange') return canShuffle(game) ? '' : '暂无可交换的牌';
    if (name === 'look') return revealableTiles(game).length ? '' : '暂无可查看的牌';
    return this.desk.hintPair ? '' : '沒有可以消除的牌!';
  }

  useProp(name: PropName, source: number): void {
    const { event, type } = PROPS[name];
    report(event, { [type]: source, ...this.desk.analyticsFields });
    this.updateProps();
    if (name === 'exchange') void this.desk.shuffle();
    else if (name === 'look') void this.desk.look();
    else void this.desk.takeHint();
  }

  // ---- pointing out the hint to a player who finds no pair

  /** Points out the hint once the player has been idle for a while. Each call restarts the waiting time. */
  sch_tips(): void {
    this.init_tips_guide();
    const showHint = () => this.showPointingHand(true);
    this.desk.scheduleOnce(showHint, idleSecondsUntilHint());
    this.cancelHint = () => this.desk.unschedule(showHint);
  }

  /** Called when the game has ended. */
  close(): void {
    this.init_tips_guide();
    this.hideOptions();
    this.updateProps();
  }

  /** Stops pointing out the hint. */
  init_tips_guide(): void {
    this.cancelHint();
    this.showPointingHand(false);
  }

  private showPointingHand(isVisible: boolean): void {
    const { button, hand }: { button: Node; hand: Node } = this.slotParts('tip');
    stopTweens(button);
    button.angle = 0;
    hand.active = isVisible && this.ui.tip.active && this.desk.isAtRest && !!this.desk.hintPair;
    if (!hand.active) return;

    const swingAngles = [10, -10, 8, -8, 0];
    const shake = tween(button);

    for (const angle of swingAngles) shake.to(0.1, { angle });
    shake.delay(1.2).forever().start();
  }
}
