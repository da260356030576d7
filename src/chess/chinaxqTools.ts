import { globalData } from '../core/state/GlobalData.ts';
import { registerSounds } from '../engine/sound/sounds.ts';
import { hub } from '../hub.ts';
import type { Seat } from '../table/protocol/seats.ts';
import type { FormOf } from '../ui/forms/Forms.ts';

registerSounds({
  'audio_chinaxq://sound/move_chess': 'chess-place',
  'audio_chinaxq://sound/chi': 'chess-capture',
  'audio_chinaxq://sound/jiangjun': 'chess-check',
  'audio_chinaxq://sound/juesha': 'mj-win-big',
  'audio_chinaxq://sound/pick': 'chess-pick',
  'audio_chinaxq://sound/resign': 'chess-resign',
});

type Effect = 'juesha' | 'heqi' | 'chi' | 'jiangjun' | 'win' | 'lose';

/** Texts for the winner, the loser and onlookers, by how the game has ended. */
const LOSS_TEXTS: Record<number, readonly [winner: string, loser: string, spectator: string] | undefined> = {
  2: ['对手已认输，牌局结束', '您已认输，牌局结束', '有玩家认输，牌局结束'],
  3: ['对手已超时，牌局结束', '您已超时，牌局结束', '有玩家超时，牌局结束'],
};
const DRAW_TEXTS: Record<number, string | undefined> = {
  6: '64回合无吃子，该棋局判和棋。',
  7: '已无进攻棋子，该棋局判和棋。',
  8: '已着棋400步，该棋局判和棋。',
};

/** Texts, sounds and effects for the steps of the chess table. */
export const chinaxqTools = {
  playerSound(name: string): void {
    hub.AudioHelper.Self?.playClip(`audio_chinaxq://sound/${name}`);
  },

  playEffect(name: Effect, seconds = -1): void {
    hub.uiManager.getUiFrm('chinaxqEffect', (form) => {
      form.show();
      form.showEffect(name, seconds);
    });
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
  showEndTips(type: number, winner: Seat): void {
    const texts = LOSS_TEXTS[type];
    const { mySite } = globalData;
    const text = texts ? texts[mySite < 0 ? 2 : winner === mySite ? 0 : 1] : DRAW_TEXTS[type];
    if (text) chinaxqTools.showTips(text);
    if (type === 2) chinaxqTools.playerSound('resign');
    if (type === 1) chinaxqTools.playEffect('heqi', 1);
    if (type !== 4 && type !== 5) return;
    chinaxqTools.playerSound('juesha');
    chinaxqTools.playEffect('juesha', 1);
  },
};
