import { listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { serverTime } from '../../core/tools/serverTime.ts';
import { withWaitingOverlay } from '../../core/tools/withWaitingOverlay.ts';
import type { ClosingVote } from '../../core/wire/hall/friendsRooms.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { afterPlayer, namesOf, showPlayer } from '../../services/player/showPlayer.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../ui/forms/UiFrmBase.ts';
import { image, text } from '../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../ui/kit/elements/buttons.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { nick } from '../../ui/kit/elements/nick.ts';
import { autoLayout, row } from '../../ui/kit/elements/rows.ts';
import { card } from '../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { addHiddenSeatSlots } from './slots.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiBfdismiss: uiBfdismiss;
  }
}

const UNDECIDED = 0;
const AGREED = 1;
const REFUSED = 2;
/** Text and color for each player's vote: undecided, agreed or refused. */
const VOTE_STATES = [
  { words: '考虑中', color: INK.second },
  { words: '已同意', color: '#128562' },
  { words: '已拒绝', color: INK.warning },
] as const;

const voterSlot = card(
  { size: [160, 176] },
  {
    'head@Sprite': image('art://face-01', { at: [0, 32], size: [76, 76] }),
    'name@Label': nick(148, { at: [0, -28], fontSize: 22, weight: 700 }),
    'state@Label': text('', { at: [0, -60], fontSize: 22 }),
  },
);

const layout = dialog(
  { size: [780, 500], title: '解散房间' },
  {
    apply: autoLayout(
      { at: [0, 132], layout: { spacingX: 4 } },
      {
        'applicant@Label': nick(420, { fontSize: 26, weight: 700 }),
        asks: text('申请解散房间', { fontSize: 26 }),
      },
    ),
    'slots@': autoLayout({ at: [0, 14], layout: { spacingX: 14 } }, {}),
    hint: autoLayout(
      { at: [0, -108], layout: { spacingX: 6 } },
      {
        'lb_time@Label': text('', { fontSize: 26, weight: 900, color: INK.warning }),
        words: text('秒后未表态视为同意', { fontSize: 22, color: INK.second }),
      },
    ),
    'answers@': row(
      { at: [0, -172], gap: 40 },
      {
        'btn_refuse@': btn('拒绝', { color: 'paper', size: [200, 72] }),
        'btn_agree@': btn('同意', { size: [200, 72] }),
      },
    ),
    'btn_back@': closeBtn(),
  },
);

/** Window in which the players of a friend room vote on closing it. */
@window('ui_bf_table://uiBfdismiss', layout)
export class uiBfdismiss extends formOf(layout) {
  /** When the vote on closing the friend room ends, in milliseconds of the server's time. */
  private endTime = 0;

  /** Whether the player still has to vote on closing the friend room, even if they have closed the window. */
  get awaitsPlayer(): boolean {
    return this.answers.active && this.endTime > serverTime.now();
  }

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    addHiddenSeatSlots(this.slots, voterSlot);
    UIEventListener.Get(this.btn_agree).Click(() => sendVote(AGREED));
    UIEventListener.Get(this.btn_refuse).Click(() => sendVote(REFUSED));
  }

  override reload(vote?: ClosingVote): void {
    if (vote) this.showVote(vote);
  }

  /** Called when a vote on closing the friend room has begun, or a player has voted. Opens the window if necessary. */
  reflushUI(this: uiBfdismiss, vote: ClosingVote): void {
    if (this.node.active) this.showVote(vote);
    else this.show(vote);
  }

  @listen_method(EventName.on_deal_hallmsg)
  on_deal_hallmsg(id: number): void {
    if (id === Hall.closingVoteEnded.id) this.endVote();
  }

  /**
   * Closes the vote. Also called after a login, because the message about the end of the vote may have been lost with
   * the connection. A vote that is still running is sent again.
   */
  @listen_method(EventName.on_sys_login)
  endVote(): void {
    this.endTime = 0;
    if (this.node.active) this.hide();
  }

  private showVote({ time: seconds, apply_uid: applicant, room_user: voters }: ClosingVote): void {
    this.startCountdown(seconds);
    void showPlayer(applicant, { name: this.applicant });
    for (const [index, slotNode] of this.slots.children.entries()) showVoter(slotNode, voters[index]);

    // A single refusal ends the vote.
    const refuser = voters.find(({ state }) => state === REFUSED);
    if (refuser) {
      this.answers.active = false;
      void this.closeAfterRefusal(refuser.uid);
      return;
    }

    // Only players who haven't voted yet are asked. Onlookers are never asked.
    const mustPlayerVote = voters.some(({ uid, state }) => uid === globalData.myUid && !state);
    this.answers.active = mustPlayerVote;

    // Empty seats are in the list, too.
    const players = voters.filter(({ uid }) => uid);
    const haveAllAgreed = players.every(({ state }) => state === AGREED);
    if (haveAllAgreed) this.scheduleOnce(() => this.hide(), 1);
  }

  private async closeAfterRefusal(uid: number): Promise<void> {
    const isCurrent = this.trackOpening();
    const [name = ''] = await namesOf([uid]);
    hub.UiToast.showToast(`玩家${afterPlayer(name)}拒绝了解散申请!`);
    if (isCurrent()) this.hide();
  }

  private startCountdown(seconds: number): void {
    this.unschedule(this.showTimeLeft);
    this.endTime = serverTime.now() + seconds * 1000;
    this.showTimeLeft();
    this.schedule(this.showTimeLeft, 0.5);
  }

  private readonly showTimeLeft = () => {
    const secondsLeft = Math.ceil((this.endTime - serverTime.now()) / 1000);
    this.lb_time.text = `${Math.max(0, secondsLeft)}`;
  };
}

/** Shows a player and how they have voted. Hides the slot if the seat is empty. */
function showVoter(slotNode: Node, voter: ClosingVote['room_user'][number] | undefined): void {
  slotNode.active = !!voter?.uid;
  if (!voter?.uid) return;

  const { head, name, state } = fieldsOf(slotNode, voterSlot);
  void showPlayer(voter.uid, { head, name });

  const { words, color } = VOTE_STATES[voter.state] ?? VOTE_STATES[UNDECIDED];
  state.text = words;
  state.color = color;
}

function sendVote(opt: typeof AGREED | typeof REFUSED): void {
  void withWaitingOverlay(hub.stateRoomService.dismissStateRoom({ bf_id: globalData.bfID, opt }));
}
