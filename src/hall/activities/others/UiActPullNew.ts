/*
 * Shows the current stage of an invitation activity: its reward, the number of friends invited so
 * far and a slot for each friend needed. `draw` gets the stage from `currentStage` and fills the
 * page at once, while names and pictures of the friends follow when they have loaded. Tapping a
 * free slot shares an invitation, and a layer over the page lists the invited players in slots of
 * the same layout. The stage isn't stored: claiming and the list work it out again from
 * `currDetailData`, so they follow the latest details.
 */
import { D } from '../../../core/config/D.ts';
import { numberFormat } from '../../../core/tools/numbers.ts';
import { canShare, shareFor } from '../../../core/tools/shareFor.ts';
import { ClaimState } from '../../../core/wire/ClaimState.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import type { Node } from '../../../engine/Node.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { hub } from '../../../hub.ts';
import { share_type } from '../../../net/share/SharePointType.ts';
import { showItemIcon } from '../../../services/player/showItemIcon.ts';
import { showHead } from '../../../services/player/showPlayer.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { group, heading, image, leftAligned, rich, text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { nick } from '../../../ui/kit/elements/nick.ts';
import { repeat } from '../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { scroll } from '../../../ui/kit/elements/scroll.ts';
import { panel, tray } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { plusDisc } from '../../../ui/kit/skins/buttons.ts';
import { PAGE_SIZE } from '../../../ui/rules/activityPage.ts';
import { type ActivityParms, activityFormOf } from '../base/ActivityForm.ts';
import { activityWindow, ruleBtn } from '../base/activityWindow.ts';
import { currentStage, type InvitationData } from './invitation.ts';

/**
 * Adds the window to the shared list of forms by declaration merging, which affects types only.
 */
declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiActPullNew: UiActPullNew;
  }
}

const SLOT_SIZE = [124, 150] as const;
/**
 * Used by the grid and by the width computed in `fillPlaces`, which have to agree for the row to
 * be centered.
 */
const SLOT_GAP = 12;
/**
 * Six slots take 6 × 124 + 5 × 12 = 804 of the 840 units in the scroll area. A seventh would need
 * 940.
 */
const MAX_COLUMNS = 6;

/**
 * Serves both the places on the page and the list of invited players; `showPlayer` fills it in
 * either case.
 */
const slot = group(
  { size: SLOT_SIZE },
  {
    'head@Sprite': image(null, { at: [0, 18], size: [84, 84] }),
    ring: image('art://frame-lacquer', { at: [0, 18], size: [112, 112] }),
    'add@': image(plusDisc(44), { at: [0, 16] }),
    'name@Label': nick(SLOT_SIZE[0], { at: [0, -56], fontSize: 20 }),
  },
);

/**
 * Parts with an @ in their names become fields of the form: `itemNum@Label` is the label
 * `this.itemNum`, and `detail@` is the node `this.detail`. Renaming a part therefore breaks the
 * code below.
 */
const page = group(
  { size: PAGE_SIZE },
  {
    'haveInvite@RichText': rich('', { at: [-416, 222], anchor: [0, 0.5], fontSize: 26 }),
    'detail@': btn('邀请记录', { at: [286, 222], size: [150, 48], color: 'paper' }),
    'btn_rule@': ruleBtn({ at: [400, 222] }),
    floor: tray({ at: [0, 50], size: [856, 250] }, {}),
    places: scroll(
      { at: [0, 50], size: [840, 230], bar: false, flow: 0 },
      {
        'userContent@Layout': autoLayout(
          {
            anchor: [0.5, 1],
            size: [840, 230],
            layout: { kind: 'grid', spacingX: SLOT_GAP, spacingY: SLOT_GAP, padding: [0, 30, 0, 0] },
          },
          {},
        ),
      },
    ),
    'rewardNode@': group(
      { at: [-180, -160] },
      {
        label: text('达成奖励', { at: [-140, 0], color: INK.second }),
        'itemIcon@Sprite': image(null, { at: [-30, 0], size: [92, 92] }),
        'itemNum@Label': heading('', { at: [34, 0], ...leftAligned(280, 48), fontSize: 34 }),
      },
    ),
    'getRewarBtn@': btn('领取奖励', { at: [276, -160], size: [250, 80] }),
    'detailLayerNode@': panel(
      { size: PAGE_SIZE, hidden: true },
      {
        head: heading('邀请记录', { at: [0, 204], align: 'center' }),
        'detailContent@ListView': list({
          at: [-6, -32],
          size: [796, 408],
          item: slot,
          column: 6,
          gap: 8,
          empty: '还没有邀请到好友',
        }),
        'btn_close2@': closeBtn({ edge: { right: 14, top: 14 }, size: [52, 52] }),
      },
    ),
  },
);

/** Gives rewards for inviting friends, stage by stage. */
@activityWindow('hall_actothers://UiActPullNew', { title: '邀请好友', hostedAt: 'ui_act://uiactpullnew' }, page)
export class UiActPullNew extends activityFormOf(page) {
  /**
   * `declare` only narrows the type. A normal field could overwrite the value of the base class
   * with undefined.
   */
  declare currDetailData: InvitationData;
  /**
   * Zeros may be left out of the details, so a missing `total_num` counts as 0.
   */
  protected override readonly defaultDetails: Partial<InvitationData> = { total_num: 0 };
  protected override readonly givesFreeCoins = true;

  /**
   * Connects the fixed buttons once. The slots get their handlers in `fillPlaces`, because they
   * are created there.
   */
  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.getRewarBtn).Click(() => this.getReward());
    UIEventListener.Get(this.detail).Click(() => this.showDetail());
    UIEventListener.Get(this.btn_close2).Click(() => {
      this.detailLayerNode.active = false;
    }, AudioName.btnclose);
  }

  /**
   * Closes the list of invited players first, so that the window starts on its main page even if
   * it was left with the list open.
   */
  override reload(parms: ActivityParms): void {
    this.detailLayerNode.active = false;
    super.reload(parms);
  }

  protected override draw(data: InvitationData): void {
    const stage = currentStage(data);
    // Without a stage, the page stays as it is.
    if (!stage) return;

    // Only the first item of a stage is shown. If there is none, or all stages are finished,
    // `showReward` gets undefined and hides the reward.
    const { isFinished, friendsNeeded, count, invited, items = [] } = stage;
    this.showReward(isFinished ? undefined : items[0]);
    this.getRewarBtn.active = !isFinished;

    this.haveInvite.text = `已成功邀请数量：<color=#C2352A>${count}</color>/${friendsNeeded}`;
    // Not awaited: the empty slots appear immediately, and the friends are filled in later.
    void this.fillPlaces(invited, friendsNeeded);

    // After the last stage, the hall may have to hide the activity's button.
    if (isFinished) void hub.activityManager.checkStaticActive();
  }

  private showReward(reward: Prop | undefined): void {
    const item = D.itemList[reward?.prop_id ?? 0];
    // An item that isn't in the table hides the whole reward, including its caption.
    this.rewardNode.active = !!item;
    if (!item || !reward) return;
    this.itemNum.text = numberFormat(Number(reward.prop_num)) + item.itemName;
    void showItemIcon(this.itemIcon, reward.prop_id);
  }

  /**
   * Looks at all stages, so the dot stays while any of them has an unclaimed reward, not just the
   * one on the page.
   */
  protected override keepsRedDot(data: InvitationData): boolean {
    return data.task_list.some(({ status }) => status === ClaimState.CLAIMABLE);
  }

  /** Shows a slot for each player who has to be invited, and fills it once they have accepted. */
  private async fillPlaces(invited: number[], friendsNeeded: number): Promise<void> {
    const container = this.userContent.node;

    // Makes the container as wide as its first row, so that this row is centered.
    const columns = Math.min(friendsNeeded, MAX_COLUMNS);
    const [slotWidth] = SLOT_SIZE;
    // For 3 friends this is 3 × 124 + 2 × 12 = 396. For 8 it is 804, the width of a full row of 6,
    // and the other 2 slots go into a second row.
    transformOf(container).width = columns * slotWidth + (columns - 1) * SLOT_GAP;

    // The nulls only set the number of slots. All of them are emptied before anything is loaded,
    // so no friend from an earlier stage stays visible.
    repeat(container, slot, Array(friendsNeeded).fill(null), (node) => {
      showPlayer(node, null);
      UIEventListener.Get(node).Click(() => this.invite(node));
    });

    // After a claim, the names of the previous stage may still be loading.
    const isCurrent = this.trackOpening('friends');
    const players = await loadPlayers(invited);
    if (!isCurrent()) return;

    // More friends may have accepted than the stage needs. With 5 friends for 3 slots, the last 2
    // are left out, because there are no nodes for them.
    for (const [index, player] of players.slice(0, friendsNeeded).entries())
      showPlayer(container.children[index]!, player);
  }

  private invite(slotNode: Node): void {
    // The plus sign doubles as the mark of an empty slot. `showPlayer` hides it when a friend is
    // filled in, and from then on taps do nothing.
    const isFree = fieldsOf(slotNode, slot).add.active;
    if (!isFree) return;
    const way = { type: share_type.type_7 };
    // Nothing happens right after sharing: a slot is filled only when new details list the friend.
    if (canShare(way)) shareFor(this, way, () => {});
    else hub.UiToast.showToast('请在手机App里邀请好友');
  }

  /**
   * Opens the layer at once and fills the list when the players have loaded.
   */
  private async showDetail(): Promise<void> {
    this.detailLayerNode.active = true;
    const users = await loadPlayers(currentStage(this.currDetailData)?.uids ?? []);
    // The window may have been closed while the players were loading, and the list must not be
    // touched then.
    if (this.isRunning) this.detailContent.show('players', users, showPlayer);
  }

  /**
   * The button is visible until the last stage is finished, even if too few friends have joined.
   * So the status is checked here, and the player is told what is missing.
   */
  private getReward(): void {
    const stage = currentStage(this.currDetailData);
    // Stages are counted from 0 here but from 1 in the request: the first stage is claimed as 1.
    if (stage?.status === ClaimState.CLAIMABLE) void this.claim({ sub_task_id: stage.index + 1 });
    else hub.UiToast.showToast('完成邀请后才可领奖哦~');
  }
}

interface InvitedPlayer {
  name: string;
  head: string;
}

/** Returns the players in the order of their ids, without unknown ones. */
async function loadPlayers(uids: number[]): Promise<InvitedPlayer[]> {
  // Without ids there is nothing to ask for, so no request is made.
  if (!uids.length) return [];
  const users = await hub.userManager.getUserListInfo(uids);
  // The comparison makes the order numeric; by default, 10 would come before 9. `toSorted` returns
  // a copy, so the ids in the activity's details keep their order.
  const sortedUids = uids.toSorted((one, other) => one - other);
  return sortedUids.map((uid) => users[uid]).filter((user) => user !== undefined);
}

/** Shows an invited player, or an empty slot for null. */
function showPlayer(node: Node, user: InvitedPlayer | null): void {
  const parts = fieldsOf(node, slot);
  // `invite` reads this flag to tell whether the slot is free, so it has to be set for empty and
  // filled slots alike.
  parts.add.active = !user;
  parts.head.node.active = !!user;
  parts.name.text = user?.name ?? '邀请好友';
  void showHead(parts.head, user?.head);
}
