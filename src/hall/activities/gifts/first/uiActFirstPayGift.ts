/*
 * Draws a gift that is activated once and then pays out by the day, and handles the taps on it.
 * The details in `currDetailData` decide everything: `activationWays` which activating buttons are
 * shown, and `claimableDay` whether a reward can be claimed. Sharing, watching an advertisement
 * and taking the gift for free lead to `activate`, which reports the action to the server and then
 * claims the first day. Buying goes through `bindGoods` instead, and a gift that is activated
 * elsewhere sends the player to another window.
 */
import { D } from '../../../../core/config/D.ts';
import { showNoReply } from '../../../../core/tools/errorMessages.ts';
import { navTo } from '../../../../core/tools/navigation.ts';
import { OneAtATime } from '../../../../core/tools/OneAtATime.ts';
import { canShare, shareFor } from '../../../../core/tools/shareFor.ts';
import { ClaimState } from '../../../../core/wire/ClaimState.ts';
import { ActivityAction } from '../../../../core/wire/hall/activities.ts';
import type { Prop } from '../../../../core/wire/Prop.ts';
import type { Node } from '../../../../engine/Node.ts';
import { transformOf } from '../../../../engine/widgets/UITransform.ts';
import { hub } from '../../../../hub.ts';
import { AdSceneType } from '../../../../net/commercials/AdSceneType.ts';
import { SharePointType } from '../../../../net/share/SharePointType.ts';
import { watchWholeAdvert } from '../../../../services/shop/Buying.ts';
import { contentOf } from '../../../../services/shop/contentOf.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { group, image, text, title } from '../../../../ui/kit/elements/basic.ts';
import { btn } from '../../../../ui/kit/elements/buttons.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { stamp } from '../../../../ui/kit/elements/stamp.ts';
import { card } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { dayPlate } from '../../../../ui/kit/skins/days.ts';
import { buyBtn } from '../../../../ui/shop/buyBtn.ts';
import { discountFlag } from '../../../widgets/discountFlag.ts';
import { packContents, showContent, showProps } from '../base/content.ts';
import { giftFormOf } from '../base/GiftForm.ts';
import { giftPage, giftWindow, pulsingPicture } from '../base/giftPage.ts';
import { ACTIVATED_ELSEWHERE, activationWays, claimableDay, daysOf, type FirstDays, propsOf } from './firstDays.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActFirstPayGift: uiActFirstPayGift;
  }
}

/**
 * Used for the cell, its plate and the width of the grid in `showDays`, which therefore stay in
 * step. `as const` keeps it a tuple of two numbers.
 */
const DAY_SIZE = [180, 200] as const;
const DAY_GAP = 14;

const dayCell = group(
  { size: DAY_SIZE },
  {
    'plate@Sprite': image(dayPlate('plain'), { size: DAY_SIZE }),
    'dayTitle@Label': text('', { at: [0, 78], font: 'title', fontSize: 24, color: '#7C0F18' }),
    'props@': packContents({ at: [0, 4], size: [160, 104] }),
    'lb_price@Label': text('', { at: [0, -76], size: [166, 30], fit: 'shrink', fontSize: 20, color: '#7A4A33' }),
    'hadget@': stamp('已领取', { at: [0, 4], side: 96, color: 'jade' }),
  },
);

/** The maximum number of days next to each other. More days are split into several rows. */
const MAX_DAYS_PER_ROW = 4;
/**
 * Height of the area for the days, measured in rows. One row is shown at full size; two or more are scaled down to fit.
 */
const FULL_SIZE_ROWS = 1.48;

/**
 * The row `ways` holds the buttons for activating and for claiming. `showButtons` activates those
 * that fit the data; sharing and the advertisement can appear side by side.
 */
const page = giftPage(
  { size: [1080, 560], color: 'ruby', motif: 'hills', light: [-390, 60] },
  {
    figure: pulsingPicture('item-lucky-bag-red', { at: [-390, 50], size: [270, 270] }),
    'lb_title@Label': title('', { at: [130, 222], fontSize: 54, spacing: 4 }),
    special: card(
      { at: [-390, -178], size: [240, 140] },
      {
        'special_name@Label': text('', {
          at: [0, 50],
          size: [220, 28],
          fit: 'shrink',
          fontSize: 20,
          weight: 700,
          color: '#7A4A33',
        }),
        'special_reward@': packContents({ at: [0, -14], size: [220, 92] }),
        'special_reward_hadget@': stamp('已领取', { at: [0, -14], side: 92, color: 'jade' }),
      },
    ),
    'reward_list@': autoLayout({ at: [130, 35], layout: { kind: 'grid', spacingX: DAY_GAP, spacingY: DAY_GAP } }, {}),
    'discountNode@DiscountComp': discountFlag({ at: [-22, -118] }),
    ways: autoLayout(
      { at: [130, -176], layout: { spacingX: 20 } },
      {
        'btn_buy@BtnBuyComp': buyBtn({ size: [270, 84], fontSize: 32 }),
        'btn_share@': btn('分享领取', { size: [250, 84], color: 'jade' }),
        'btn_play_ad@': btn('看广告领取', { size: [250, 84], color: 'jade' }),
        'btn_free@': btn('领取', { size: [250, 84] }),
        'btn_get@': btn('领取奖励', { size: [270, 84] }),
        'btn_getCant@': btn('明日可领', { size: [270, 84], color: 'off' }),
      },
    ),
  },
);

/** The server's action codes for the ways to activate the gift. */
const ACTIONS = {
  share: ActivityAction.GIFT_SHARED,
  advert: ActivityAction.GIFT_ADVERT_SEEN,
  free: ActivityAction.GIFT_TAKEN,
} as const;

/** A gift that is activated once, by a payment or in another way, and then gives a reward on each of several days. */
@giftWindow('hall_gifts_first://uiActFirstPayGift', page)
export class uiActFirstPayGift extends giftFormOf(page) {
  declare currDetailData: FirstDays;
  protected override readonly staysOpen = true;
  /**
   * `daysOf` looks up each day in `take_day` and would throw if there were no such record. With an
   * empty one, the days count as `NOT_YET`.
   */
  protected override readonly defaultDetails: Partial<FirstDays> = { take_day: {} };
  /**
   * Shared by all ways to activate the gift, so that sharing, the advertisement and the free
   * button go through the same guard.
   */
  private readonly activationRequest = new OneAtATime();

  override init(node: Node): void {
    super.init(node);
    // The day is worked out at the moment of the tap, so the handler set here once also suits
    // details that arrive later. If no day can be claimed, `claimDay` gets 0 and ignores it.
    UIEventListener.Get(this.btn_get).Click(() => this.claimDay(claimableDay(this.currDetailData)));
    UIEventListener.Get(this.btn_share).Click(() => this.share());
    UIEventListener.Get(this.btn_play_ad).Click(() => void this.watchAdvert());
    UIEventListener.Get(this.btn_free).Click(() => this.onFreeClick());
  }

  protected override draw(data: FirstDays): void {
    const { special, take_special, activity_title = '' } = data;
    this.lb_title.text = activity_title;
    this.special_name.text = `立即获得${namesOf(contentOf(special) ?? [])}`;
    this.special_reward_hadget.active = take_special === ClaimState.CLAIMED;
    void showContent(this.special_reward, special);
    this.showButtons(data);
    this.showDays(data);
  }

  /** Shows the buttons that activate the gift, or the one that claims the reward of a day. */
  private showButtons(data: FirstDays): void {
    // Until the gift is activated, there is a button for each way to do so.
    const ways = activationWays(data, D.shopGoods[data.special]?.currency);
    // Has to run before the discount is set, which depends on whether the buy button is visible
    // after this call.
    this.bindGoods(this.btn_buy, data.special, { isHidden: !ways.includes('buy') });
    // `bindGoods` also hides the buy button if there are no such goods.
    const isForSale = this.btn_buy.node.active;
    this.discountNode.setData({ discount: isForSale ? '1折' : '' });
    this.btn_share.active = ways.includes('share');
    this.btn_play_ad.active = ways.includes('advert');
    // The same button serves two ways, and `onFreeClick` tells them apart by `join_method`.
    this.btn_free.active = ways.includes('free') || ways.includes('goto');

    // Afterwards, a button claims the reward of a day, or says that the next one can be claimed tomorrow.
    const isActivated = !ways.length;
    // If days 1 and 2 are claimed and day 3 is not yet due, `canClaim` is false but day 3 is
    // unclaimed, so 明日可领 is shown. Once every day is claimed, neither button is.
    const canClaim = claimableDay(data) > 0;
    const hasUnclaimedDays = daysOf(data).some(({ state }) => state !== ClaimState.CLAIMED);
    this.btn_get.active = canClaim;
    this.btn_getCant.active = isActivated && !canClaim && hasUnclaimedDays;
  }

  private showDays(data: FirstDays): void {
    const days = daysOf(data);
    // Spreads the days evenly instead of filling the first row. Six days give ceil(6 / 4) = 2 rows
    // and ceil(6 / 2) = 3 columns, so two rows of three, not four and two.
    const rows = Math.ceil(days.length / MAX_DAYS_PER_ROW);
    const columns = Math.ceil(days.length / rows);

    // The grid breaks its rows where its width ends.
    const [dayWidth] = DAY_SIZE;
    // There are gaps only between columns: four columns need 4 × 180 + 3 × 14 = 762. The scale
    // follows from the rows: one row stays at 1, two rows shrink to 1.48 / 2 = 0.74.
    transformOf(this.reward_list).width = columns * dayWidth + (columns - 1) * DAY_GAP;
    this.reward_list.setScale(Math.min(1, FULL_SIZE_ROWS / rows));

    repeat(this.reward_list, dayCell, days, (node, day) => this.showDay(node, day));
  }

  private showDay(node: Node, { day: dayNumber, state, props }: ReturnType<typeof daysOf>[number]): void {
    const parts = fieldsOf(node, dayCell);
    parts.plate.picture = dayPlate(state === ClaimState.CLAIMABLE ? 'today' : 'plain');
    parts.dayTitle.text = `第${dayNumber}天`;
    // The cell has room for one title, so that of the first reward stands for the whole day.
    parts.lb_price.text = props[0]?.day_title ?? '';
    showProps(parts.props, propsOf(props));

    const isClaimed = state === ClaimState.CLAIMED;
    parts.hadget.active = isClaimed;
    node.opacity = isClaimed ? 190 : 255;

    // Every cell reacts to taps, whatever its state; `claimDay` turns away the days that can't be
    // claimed.
    UIEventListener.Get(node).Click(() => this.claimDay(dayNumber));
  }

  /**
   * Before the gift is activated, `claimableDay` returns 0, so the result is false then as well.
   */
  protected override keepsRedDot(data: FirstDays): boolean {
    return claimableDay(data) > 0;
  }

  /**
   * Days are claimed in order: if days 2 and 3 are both claimable, a tap on day 3 does nothing
   * until day 2 is claimed. The check for more than 0 is needed because `claimableDay` returns 0
   * for none, which would equal a `dayNumber` of 0.
   */
  private claimDay(dayNumber: number): void {
    const data = this.currDetailData;
    const isClaimable = dayNumber > 0 && dayNumber === claimableDay(data);
    if (isClaimable) void this.claim({ day_index: dayNumber });
  }

  private onFreeClick(): void {
    const { join_method, goto = 0 } = this.currDetailData;
    // This button also stands for `goto`. In that case nothing is reported to the server from
    // here; the player is led to the window where the gift is activated.
    if (join_method !== ACTIVATED_ELSEWHERE) {
      void this.activate('free');
      return;
    }

    hub.activityManager.clearTaskShowList();
    this.leave();
    navTo(goto);
  }

  /** Activates the gift after the player has shared. Where sharing isn't possible, tapping the button is enough. */
  private share(): void {
    const way = { point: SharePointType.type_15, activity: this.activity };
    const onShared = () => void this.activate('share');
    if (canShare(way)) shareFor(this, way, onShared);
    else onShared();
  }

  private async watchAdvert(): Promise<void> {
    const isWatched = await watchWholeAdvert({ advert: { scene: AdSceneType.ad_9, owner: this } });
    // If the advertisement wasn't watched to the end, nothing is reported and the gift stays as it
    // was.
    if (isWatched) await this.activate('advert');
  }

  private async activate(way: keyof typeof ACTIONS): Promise<void> {
    const report = () => hub.activityService.reportActionDone(this.parms.act_id, ACTIONS[way]);
    const reply = await this.activationRequest.run(report);
    if (reply === undefined) showNoReply();
    // The window may have been closed while the request was running, hence `isRunning`. Day 1 is
    // claimed directly and not through `claimDay`, because `currDetailData` can still describe the
    // gift before its activation, for which no day is claimable.
    if (reply && this.isRunning) await this.claim({ day_index: 1 });
  }
}

/**
 * Two items become `A、B`. An unknown item adds an empty name, but its separator stays.
 */
const namesOf = (props: readonly Prop[]): string =>
  props.map(({ prop_id }) => D.itemList[prop_id]?.itemName ?? '').join('、');
