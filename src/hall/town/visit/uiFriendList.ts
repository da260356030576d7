import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { retryUntilReply } from '../../../core/tools/retryUntilReply.ts';
import { Component } from '../../../engine/Component.ts';
import type { Node } from '../../../engine/Node.ts';
import { registerClass } from '../../../engine/registry.ts';
import { trackLatest } from '../../../engine/trackLatest.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { narrowNote } from '../../../ui/kit/elements/answerNote.ts';
import { element, image, leftAligned, text } from '../../../ui/kit/elements/basic.ts';
import { tabs } from '../../../ui/kit/elements/inputs.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { darkPanel, rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { type FieldsOf, fieldsOf, type NodeProps } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { showRankPlace } from '../../widgets/placeMark.ts';
import { EVENT_TOWN, TownAction } from '../rules/kinds.ts';
import { type FriendEntry, FriendList, type FriendPage } from '../service/friends.ts';
import { playerTag, showPlayerTag } from '../shared/playerTag.ts';

declare module '../../../ui/kit/layout.ts' {
  interface Kinds {
    uiFriendList: uiFriendList;
  }
}

declare module '../../../core/events/Events.ts' {
  interface Events {
    on_town_change_other: [uid: number, rank: number];
  }
}

const TAB_LABELS = ['最近赢我', '攻我小镇', '抢我锤子'];
/**
 * Size of the list of players: large enough for three entries and the edge of the next one, which shows that the list
 * continues.
 */
const PANEL_SIZE = [220, 424] as const;
const TAB_SIZE = [204, 46] as const;
const TAB_STEP = 50;
const CELL_SIZE = [204, 74] as const;
/** Space above the first and below the last button, and above and below the list. */
const [PANEL_PADDING, LIST_MARGIN] = [6, 5];
const LIST_SIZE = [
  CELL_SIZE[0],
  PANEL_SIZE[1] - TAB_LABELS.length * TAB_STEP - 2 * (PANEL_PADDING + LIST_MARGIN),
] as const;
/** Number of top ranks that have a badge. */
const MAX_BADGE_RANK = 5;

const friendRow = rowCard(
  { size: CELL_SIZE },
  {
    'tag@': playerTag({ at: [-68, 0] }, 124),
    star: image('art://item-exp-star', { at: [-12, -16], size: [26, 26] }),
    'starNumLabel@Label': text('', {
      at: [4, -16],
      ...leftAligned(62, 26),
      fontSize: 20,
      weight: 700,
      color: INK.second,
    }),
    'rankNode@Sprite': image(null, { at: [83, -17], size: [30, 30] }),
  },
);

const parts = darkPanel(
  { size: PANEL_SIZE, radius: 20 },
  {
    'rankBtnNode@ToggleContainer': tabs(TAB_LABELS, { tab: TAB_SIZE, gap: TAB_STEP - TAB_SIZE[1], upright: true }),
    'targetView@ListView': list({ size: LIST_SIZE, item: friendRow, gap: 6, bar: false }),
    'note@AnswerNote': narrowNote('暂时没有牌友', { color: INK.cream }),
  },
);

/** Players whose towns can be entered, in three lists. The selected list opens below its button. */
@registerClass('uiFriendList')
export class uiFriendList extends Component {
  /** The selected list. */
  friendType: FriendPage = FriendList.WINNERS;
  isSelfTown = true;
  private parts!: FieldsOf<typeof parts>;

  override onLoad(): void {
    this.parts = fieldsOf(this.node, parts);
    this.parts.note.retried.on(() => void this.setFriendList(this.friendType, this.isSelfTown));
    this.parts.rankBtnNode.chosen.on((_toggle, page) => this.onClickRankNode(page as FriendPage));
  }

  /** Loads and shows one of the lists. `isSelfTown` is true if the list is next to the player's own town. */
  async setFriendList(page: FriendPage, isSelfTown: boolean, onShown?: () => void): Promise<void> {
    this.friendType = page;
    this.isSelfTown = isSelfTown;
    this.arrangeTabs(page);

    const { note, targetView } = this.parts;
    targetView.expectContent(page);
    note.showState('loading', targetView.count);

    // If the player changes lists quickly, only the response for the latest one is shown.
    const isCurrent = trackLatest(this);
    const friends = await retryUntilReply(() => hub.townBaseManager.getFriends(page));
    if (!isCurrent()) return;

    note.showState(friends ? 'loaded' : 'failed', friends?.length ?? 0);
    targetView.show(page, friends ?? [], (node, friend) => this.setData(node, friend));
    onShown?.();
  }

  /** Places the buttons up to the selected one above the list, and the others below it. */
  private arrangeTabs(page: FriendPage): void {
    const { rankBtnNode, targetView, note } = this.parts;
    rankBtnNode.chooseSilently(page);

    // The middle of the panel is at 0, and higher positions are above it.
    const firstTabY = (PANEL_SIZE[1] - TAB_STEP) / 2 - PANEL_PADDING;
    const lastTabY = -firstTabY;
    for (const [index, { node }] of rankBtnNode.toggles.entries()) {
      const tabsAfterThis = TAB_LABELS.length - 1 - index;
      if (index <= page) node.y = firstTabY - TAB_STEP * index;
      else node.y = lastTabY + TAB_STEP * tabsAfterThis;
    }

    const selectedTabY = firstTabY - TAB_STEP * page;
    const listTop = selectedTabY - TAB_STEP / 2 - LIST_MARGIN;
    const listY = listTop - LIST_SIZE[1] / 2;
    targetView.node.y = listY;
    note.node.y = listY;
  }

  private onClickRankNode(page: FriendPage): void {
    if (page === this.friendType) return;
    this.endGuide();
    void this.setFriendList(page, this.isSelfTown);
  }

  /** Shows a player in a row of the list. */
  private setData(node: Node, friend: FriendEntry): void {
    const { tag, starNumLabel, rankNode } = fieldsOf(node, friendRow);
    showPlayerTag(tag, { name: friend.target_name, head: friend.t_user_head, vip_level: 0 });
    starNumLabel.text = `${friend.user_star}`;

    rankNode.node.active = friend.rank <= MAX_BADGE_RANK;
    showRankPlace(rankNode.node, friend.rank);

    UIEventListener.Get(node).Click(() => this.onClickBtn(friend));
  }

  private onClickBtn({ target_uid, ranktype, rank }: FriendEntry): void {
    if (this.isSelfTown) void hub.townBaseManager.enterOtherTown(TownAction.LOOK, target_uid, ranktype, rank);
    else eventMananger.sendEvent(EventName.on_town_change_other, target_uid, rank);
    this.endGuide();
  }

  /** Only the player's own town has a guide that points at this list. */
  private endGuide(): void {
    if (this.isSelfTown) eventMananger.sendEvent(EventName.on_town_event, EVENT_TOWN.TOWN_CLOSE_FRIENDGUIDE);
  }
}

export const targetPanel = (place: NodeProps) =>
  element<'uiFriendList'>({ ...place, size: PANEL_SIZE }, (node) => {
    parts.build(node);
    node.addComponent(uiFriendList);
  });
