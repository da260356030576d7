/*
 * Offers trial money for a rule set and, after a claim at a table, takes the player there. Drawing
 * picks the offer with `offeredRule` and keeps its link. The button sends the claim, `onClaimed`
 * notes whether a table has to be left, and the end of the reward popups then triggers the move
 * and closes the window. A claim made in the hall only closes it.
 */
import { D } from '../../../core/config/D.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { navTo } from '../../../core/tools/navigation.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { rewardOf } from '../../../services/player/items.ts';
import { POPUPS_FINISHED } from '../../../services/player/PopupQueue.ts';
import { leaveDeskIfNeeded } from '../../../services/rooms/leaveOffer.ts';
import { currentRoom } from '../../../services/rooms/roomRows.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { group, heading, rich } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { tray } from '../../../ui/kit/elements/surfaces.ts';
import { showRewards } from '../../widgets/rewardCells.ts';
import { type ActivityParms, activityFormOf, type ClaimReply } from '../base/ActivityForm.ts';
import { activityWindow } from '../base/activityWindow.ts';
import { offeredRule, type SecondCoinData } from './secondCoin.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActSecondCoin: uiActSecondCoin;
  }
}

const page = group(
  { size: [600, 400] },
  {
    'lbmsg@RichText': rich('恭喜你获得了一笔游戏体验金', { at: [0, 164], fontSize: 28 }),
    'lbmsg_1@RichText': rich('', { at: [0, 120], fontSize: 24 }),
    floor: tray(
      { at: [0, -8], size: [440, 190] },
      {
        'lbget@Label': heading('', { at: [0, 66], align: 'center' }),
        'items@': autoLayout({ at: [0, -20], layout: { spacingX: 18 } }, {}),
      },
    ),
    'btnok@': btn('立即体验', { at: [0, -156], size: [260, 80] }),
  },
);

const IN_HALL = 1;
const AT_TABLE = 0;

/** Gives the player trial money for a new rule set. */
@activityWindow('hall_actothers://uiActSecondCoin', { title: '体验金' }, page)
export class uiActSecondCoin extends activityFormOf(page) {
  /**
   * Narrows the type of the inherited field. `declare` creates no new field, which could overwrite
   * the value set by the base class.
   */
  declare currDetailData: SecondCoinData;
  /** The link to the rule set that the player should try with the trial money. */
  private gotoid = 0;
  /**
   * True between a claim made at a table and the departure from that table.
   */
  private needjump = false;

  override init(node: Node): void {
    super.init(node);
    // The place is read at the moment of the click, not when the window is built.
    UIEventListener.Get(this.btnok).Click(() => void this.claim({ verify: this.isAtTable ? AT_TABLE : IN_HALL }));
  }

  override reload(parms: ActivityParms): void {
    // Cleared first, so that a claim from an earlier opening can't make the player leave the
    // table.
    this.needjump = false;
    super.reload(parms);
  }

  protected override draw(data: SecondCoinData): void {
    const rule = offeredRule(data, this.isAtTable ? currentRoom() : 0, globalData.selectedRuleID);
    // Nothing to offer, for example because the money was claimed or the rule set has no link, so
    // the window closes itself.
    if (!rule) {
      this.leave();
      return;
    }

    // `offeredRule` returns only rows with a link, so `goto` is set here.
    this.gotoid = rule.goto!;
    this.lbmsg_1.text = `快来全新的<color=#C2352A>${rule.rulename}</color>玩法体验下吧`;
    this.lbget.text = D.rewardConfig[data.gift_id]?.reward_name ?? '';
    showRewards(this.items, rewardOf(data.gift_id), 96);
  }

  /**
   * If the window was opened at a table, the player leaves for the promoted rule set, but only after the popup with the
   * trial money has closed.
   */
  protected override onClaimed(_reply: ClaimReply): void {
    this.needjump = this.isAtTable;
  }

  @listen_method(POPUPS_FINISHED)
  onRewardsShown(): void {
    // The event doesn't say whose popups have finished, so it counts only while this window runs
    // and its reward has been received.
    if (!this.isRunning || !this.isGotReward) return;

    if (this.needjump) this.leaveTableForRule();
    this.leave();
  }

  /** Closes the table, then opens the rule set that the player should try. */
  private leaveTableForRule(): void {
    // The callback below may run after the window has closed, so it uses a copy of the link
    // instead of the field.
    const { gotoid } = this;
    this.needjump = false;
    hub.activityManager.clearTaskShowList();
    leaveDeskIfNeeded();
    // The link goes along as a callback, so that it isn't opened before the room has been dealt
    // with.
    eventMananger.sendEvent(EventName.on_gamebf__closeroom, () => navTo(gotoid));
  }

  private get isAtTable(): boolean {
    return hub.scenceManager.isInGamesceen();
  }
}
