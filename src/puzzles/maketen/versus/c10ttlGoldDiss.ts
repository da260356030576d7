/*
 * Shows how a game against another player ended and offers what comes next. Opening the window
 * stores the mode, the opponent and the friend room, which the button handlers use later, and
 * reports the end to the board. The buttons are set up at once but stay hidden until a short wait
 * and the display of the dan change are over, and only then does the time for a rematch start to
 * run. Playing again and leaving take different paths for friend rooms and other games, and a
 * rematch is offered only outside friend rooms.
 */
import { globalData } from '../../../core/state/GlobalData.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import type { MakeTenPlayer } from '../../../core/wire/hall/coinRooms.ts';
import type { Stop } from '../../../engine/clock.ts';
import { countDown } from '../../../engine/countDown.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { showPlayer } from '../../../services/player/showPlayer.ts';
import { C10TTL_MODE } from '../../../services/rooms/c10ttl.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { image, text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn, roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { headFrame } from '../../../ui/kit/elements/headFrame.ts';
import { badge } from '../../../ui/kit/elements/marks.ts';
import { nick } from '../../../ui/kit/elements/nick.ts';
import { repeat } from '../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { gameBtn, setGameBtn } from '../../shared/gameBtn.ts';
import { outcomeBanner, outcomeInk, showOutcome } from '../../shared/outcome.ts';
import type { c10ttlGameDesk } from '../board/c10ttlGameDesk.ts';
import { backToLobby, EndedBy, reportEnd } from '../board/deskControls.ts';
import { priceOf } from '../levels.ts';
import { danBadge } from '../pages/dan/DanBadge.ts';
import { BOARD_STATE } from './messages.ts';
import { matchPriceOf } from './modes.ts';
import { propChoice } from './propChoice.ts';
import { canPayRevenge, sendChallenge } from './revenge.ts';
import { canPlayEndless, enterRoom, leaveRoom } from './rooms.ts';
import { offerToShare, SHARE } from './shareButton.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlGoldDiss: c10ttlGoldDiss;
  }
}

/**
 * One row per player. The score is anchored at its right edge, so a longer number grows to the
 * left, away from the win or loss mark beside it.
 */
const playerRow = rowCard(
  { size: [560, 84] },
  {
    'imghead@Sprite': image('art://face-01', { at: [-232, 0], size: [50, 50] }),
    'frame@Skeleton': headFrame({ at: [-232, 0], size: [50, 50] }),
    'dan@c10ttlDanBadge': danBadge({ at: [-134, -18], ink: INK.second }),
    'user_name@Label': nick(230, { at: [-186, 15], anchor: [0, 0.5], fontSize: 24, weight: 700 }),
    'becleared@': badge('已清空', 'jade', { at: [-24, -18], hidden: true }),
    'score@Label': text('', {
      at: [190, 0],
      anchor: [1, 0.5],
      font: 'text',
      fontSize: 32,
      weight: 900,
    }),
    'is_win@Label': text('', { at: [234, 0], font: 'title', fontSize: 38 }),
  },
);

/** How long a rematch is offered, in seconds. */
const REVENGE_SECONDS = 15;
/** How long the result is shown before the change of the player's dan (skill rank), in seconds. */
const DAN_DELAY = 1.4;

const button = { size: [226, 72], fontSize: 26 } as const;

const layout = dialog(
  { size: [760, 500], staysOpen: true },
  {
    outcome: outcomeBanner(204),
    'user_root@': autoLayout({ at: [0, 4], layout: { kind: 'column', spacingY: 12 } }, {}),
    'buttons@': autoLayout(
      { at: [0, -176], layout: { spacingX: 20 } },
      {
        'btn_hall@': btn('返回', { size: [170, 72], color: 'jade' }),
        'btn_revenge@': gameBtn({ ...button, color: 'blue' }),
        'btn_goon@': gameBtn(button),
        'btn_share@': roundBtn('art://glyph-share', { size: [66, 66] }),
      },
    ),
    'btnClose@': closeBtn(),
    // Below the panel, which has no space left.
    'props@PropChoice': propChoice({ at: [0, -318], scale: 0.85, hidden: true }),
  },
);

/** Result of a game against another player, with buttons to play again. */
@window('ui_c10ttl://c10ttlGoldDiss', layout)
export class c10ttlGoldDiss extends formOf(layout) {
  /**
   * The player whom `revenge` challenges; 0 if the result has no second row.
   */
  private opponentId = 0;
  /** The friend room in which the game was played; 0 if it was played elsewhere. */
  private friendRoomId = 0;
  private mode = 0;
  /**
   * True while a new friend room is being requested, so that a second tap doesn't request another
   * one.
   */
  private isRestarting = false;
  /**
   * Does nothing until the first countdown starts, so `offerRevenge` can call it without a check.
   */
  private stopCountdown: Stop = () => {};

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_goon).Click(() => void withWaitingOverlay(this.playAgain()));
    UIEventListener.Get(this.btn_revenge).Click(() => void this.revenge());
    for (const button of [this.btn_hall, this.btnClose])
      UIEventListener.withSharedCooldownOnly(button).Click(() => this.leave());
  }

  private get board(): c10ttlGameDesk {
    return globalData.c10_GameDesk;
  }

  override reload({ players }: { players: readonly MakeTenPlayer[] }): void {
    const ownResult = players.find(({ user_id }) => user_id === globalData.myUid);
    const otherResults = players.filter((result) => result !== ownResult);
    // The player's own row comes first: with own result A, [B, A] becomes [A, B], and index 1
    // below is the opponent. If the own result is absent, the order stays as it is and the game
    // counts as not won.
    const ownResultFirst = ownResult ? [ownResult, ...otherResults] : otherResults;
    const isWin = !!ownResult && hasWon(ownResult);

    this.mode = this.board.game_Data.fight_mode;
    this.opponentId = ownResultFirst[1]?.user_id ?? 0;
    // Copied, because the handlers run later and must go by the room of this game, even if `bfID`
    // has changed by then.
    this.friendRoomId = globalData.bfID;
    this.isRestarting = false;

    showOutcome(this, isWin);
    repeat(this.user_root, playerRow, ownResultFirst, (node, result) => fillRow(node, result));
    this.setUpButtons(isWin);

    reportEnd(this.board, isWin ? EndedBy.win : EndedBy.loss);
    // Not awaited: the rows are already filled, and the buttons follow when this is done.
    void this.showDan();
  }

  /** Offers another game. A winner can also share the result, and a loser may challenge the winner to a rematch. */
  private setUpButtons(isWin: boolean): void {
    const isFriendRoom = !!this.friendRoomId;
    // The price shown on the button to play again; friend rooms and matched games take it from
    // different functions.
    const price = isFriendRoom ? priceOf(this.mode) : matchPriceOf(this.mode);
    setGameBtn(this.btn_goon, '再来一局', price);

    const allowsRematch = !isFriendRoom && this.mode !== C10TTL_MODE.ENDLESS;
    // This flag is set while the whole group of buttons is still hidden. `showDan` reads it
    // afterwards to decide whether the countdown starts.
    this.btn_revenge.active = !isWin && allowsRematch;

    offerToShare(this.btn_share, this, SHARE.result);
    // Has to come after `offerToShare`, so that the button stays off for a loser whatever that
    // call has set.
    if (!isWin) this.btn_share.active = false;
  }

  /**
   * Offers a rematch for as long as the opponent is likely to be there. The countdown pauses while the player buys
   * stamina or is offered some.
   */
  private offerRevenge(): void {
    const { btn_revenge: button } = this;
    const showRemaining = (seconds: number) => setGameBtn(button, `复仇(${seconds})`, matchPriceOf(this.mode));
    const endOffer = () => {
      // The button keeps its place. Otherwise, a tap at the last moment could hit another button that has moved there.
      button.opacity = 0;
    };
    const isBuyingStamina = () =>
      hub.uiManager.getUIVisible('c10ttlBuyStrength') || hub.uiManager.getUIVisible('uiActC10Airdrop');

    // Undoes the transparency that an earlier offer may have left on the button when it ran out.
    button.opacity = 255;
    // Ends the countdown of an earlier offer, so that two of them never write to the same button.
    this.stopCountdown();
    this.stopCountdown = countDown(this, REVENGE_SECONDS, showRemaining, endOffer, isBuyingStamina);
  }

  /**
   * Shows the buttons after the player has seen how their dan (skill rank) has changed. Waits a moment first, because
   * the message about the change may arrive later than the result.
   */
  private async showDan(): Promise<void> {
    // The window may be closed or opened again during the waits below. The check after each of
    // them keeps an outdated run from showing the buttons.
    const isCurrent = this.trackOpening();
    this.buttons.active = this.btnClose.active = this.props.node.active = false;
    await this.wait(DAN_DELAY);
    if (isCurrent()) await hub.c10ttlDanManager.showDanChange();
    if (!isCurrent()) return;

    this.buttons.active = this.btnClose.active = true;
    this.props.node.active = this.mode === C10TTL_MODE.ENDLESS;
    // Started last, so that the wait and the dan change don't use up any of the 15 seconds.
    if (this.btn_revenge.active) this.offerRevenge();
  }

  private async playAgain(): Promise<void> {
    if (!this.friendRoomId) {
      // The window is hidden by the callback and not right here, so it stays open until
      // `deskManager` calls back.
      hub.deskManager.checkAndEnterGameC10ttlByRoomId(this.mode, () => this.hide());
      return;
    }
    if (this.isRestarting || !canPlayEndless()) return;

    this.isRestarting = true;
    const isCurrent = this.trackOpening();
    const room = await hub.stateRoomService.againStateRoom({ bf_id: this.friendRoomId });
    // Reset before the result is checked, so that the player can try again if no room came back.
    this.isRestarting = false;
    if (!room || !isCurrent()) return;

    this.board.init();
    await enterRoom(room.bf_id);
  }

  private async revenge(): Promise<void> {
    // An expired offer is only transparent and its button is still active, so taps on it have to
    // be turned down here.
    const isOfferOver = this.btn_revenge.opacity === 0;
    if (isOfferOver || !canPayRevenge(this.mode)) return;

    const isCurrent = this.trackOpening();
    // Hidden before the challenge is sent, so that it can't be sent twice. The button returns only
    // if sending fails while the same opening of the window is still current.
    this.btn_revenge.active = false;

    const isSent = await sendChallenge(this.opponentId, this.mode);
    if (!isSent && isCurrent()) this.btn_revenge.active = true;
  }

  private leave(): void {
    this.hide();

    // `friendRoomId` was stored by `reload`, so it still tells after hiding which way out applies.
    if (!this.friendRoomId) {
      backToLobby(this.board);
      return;
    }

    leaveRoom();
    void hub.activityManager.checkC10BackActList();
  }
}

/** The result marks the winner with a `dianpao_num` above 0. */
const hasWon = ({ dianpao_num }: MakeTenPlayer): boolean => dianpao_num > 0;

/**
 * Fills the plain values at once, while the name, head and dan are requested without waiting. The
 * badge for a cleared board depends on `zimo_num` being 11 and not on who has won, so a loser's
 * row can show it too.
 */
function fillRow(node: Node, result: MakeTenPlayer): void {
  const { user_id, zimo_num: boardState, real_score: points } = result;
  const { imghead, frame, user_name, dan, becleared, score, is_win } = fieldsOf(node, playerRow);

  void showPlayer(user_id, { head: imghead, frame, name: user_name });
  void dan.setInfo(user_id);
  becleared.active = boardState === BOARD_STATE.cleared;

  const isWinner = hasWon(result);
  const color = outcomeInk(isWinner);

  score.assign({ text: `${points}分`, color });
  is_win.assign({ text: isWinner ? '胜' : '负', color });
}
