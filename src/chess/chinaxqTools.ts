import { globalData } from '../core/state/GlobalData.ts';
import { registerSounds } from '../engine/sound/sounds.ts';
import { hub } from '../hub.ts';
import type { Seat } from '../table/protocol/seats.ts';
import type { FormOf } from '../ui/forms/Forms.ts';
import { showAndSetUp } from '../ui/forms/showForm.ts';
import type { Effect } from './chinaxqEffect.ts';
import { END_CODES } from './messages.ts';

registerSounds({
  'audio_chinaxq://sound/move_chess': 'chess-place',
  'audio_chinaxq://sound/chi': 'chess-capture',
  'audio_chinaxq://sound/jiangjun': 'chess-check',
  'audio_chinaxq://sound/juesha': 'mj-win-big',
  'audio_chinaxq://sound/pick': 'chess-pick',
  'audio_chinaxq://sound/resign': 'chess-resign',
});

/** What the winner, the loser and onlookers read, by how the game has ended. */
const LOSS_TEXTS: Record<number, { winner: string; loser: string; spectator: string } | undefined> = {
  [END_CODES.resigned]: {
    winner: '对手已认输，牌局结束',
    loser: '您已认输，牌局结束',
    spectator: '有玩家认输，牌局结束',
  },
  [END_CODES.timeOut]: {
    winner: '对手已超时，牌局结束',
    loser: '您已超时，牌局结束',
    spectator: '有玩家超时，牌局结束',
  },
};
const DRAW_TEXTS: Record<number, string | undefined> = {
  [END_CODES.noCapture]: '64回合无吃子，该棋局判和棋。',
  [END_CODES.noAttackers]: '已无进攻棋子，该棋局判和棋。',
  [END_CODES.tooLong]: '已着棋400步，该棋局判和棋。',
};

/** Returns why the game has ended, as the player should read it. */
function endText(endCode: number, winner: Seat): string | undefined {
  const texts = LOSS_TEXTS[endCode];
  if (!texts) return DRAW_TEXTS[endCode];
  const { mySite } = globalData;
  if (mySite < 0) return texts.spectator;
  return mySite === winner ? texts.winner : texts.loser;
}

/** Texts, sounds and effects for the steps of the chess table. */
export const chinaxqTools = {
  playerSound(name: string): void {
    hub.AudioHelper.Self?.playClip(`audio_chinaxq://sound/${name}`);
  },

  /** Announces something over the board. Without `seconds`, the announcement stays. */
  playEffect(name: Effect, seconds = -1): void {
    showAndSetUp('chinaxqEffect', (form) => form.showEffect(name, seconds));
  },

  /** Opens the window for all texts and questions if necessary, and passes it to `onOpened`. */
  openTips(onOpened: (form: FormOf<'chinaxqTips'>) => void): void {
    hub.uiManager.getUiFrm('chinaxqTips', (form) => {
      if (!form.node.active) form.show();
      onOpened(form);
    });
  },

  showTips(text: string, seconds = 1): void {
    chinaxqTools.openTips((form) => form.showTips(text, seconds));
  },

  /** Shows a dialog that only the table can close. */
  showMaskTips(text: string): void {
    chinaxqTools.openTips((form) => form.showWait(text));
  },

  /** Shows why the game has ended. */
  showEndTips(endCode: number, winner: Seat): void {
    const text = endText(endCode, winner);
    if (text) chinaxqTools.showTips(text);
    if (endCode === END_CODES.resigned) chinaxqTools.playerSound('resign');
    if (endCode === END_CODES.repeated) chinaxqTools.playEffect('heqi', 1);

    const hasLoserNoMove = endCode === END_CODES.mate || endCode === END_CODES.noMove;
    if (!hasLoserNoMove) return;

    chinaxqTools.playerSound('juesha');
    chinaxqTools.playEffect('juesha', 1);
  },
};
