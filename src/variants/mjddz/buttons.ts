import type { CardBoard } from '../../cards/board/CardBoard.ts';
import type { OwnButton } from '../../cards/view/OperPanel.ts';
import type { TileBoard } from './TileBoard.ts';
import { GIVEN_COUNT, type TileClient } from './TileClient.ts';

const button = (words: string, color: OwnButton['color'], act: OwnButton['act']): OwnButton => ({ words, color, act });

/** Buttons that other card games don't have. */
export const ownButtons: Record<string, OwnButton> = {
  buhouBtn: button('不吼', 'paper', (client) => client.answerCall(false)),
  houBtn: button('吼', 'gold', (client) => client.answerCall(true)),
  mingpaiBtn: button('明牌', 'jade', (client) => (client as TileClient).openHand()),
  chongxuanBtn: button('重选', 'paper', (_client, hand) => hand.raise([])),
  okBtn: button('确定', 'gold', (client, hand) => {
    if (hand.raised.size === GIVEN_COUNT) client.give([...hand.raised]);
    else (client as TileClient).showGiveNotice();
  }),
};

/** Names of the buttons for each kind of turn. */
const BUTTONS_BY_TURN = {
  call: ['buhouBtn', 'houBtn'],
  grab: [],
  give: ['chongxuanBtn', 'okBtn'],
  lead: ['chuBtn', 'chongxuanBtn'],
  follow: ['buchuBtn', 'tishiBtn', 'chongxuanBtn', 'chuBtn'],
};

/** Returns the names of the buttons that the player sees now. */
export function offeredButtons(board: CardBoard): readonly string[] {
  if (!board.turn) return [];
  const buttons = BUTTONS_BY_TURN[board.turn.kind];
  const canRevealHand = board.turn.kind === 'lead' && (board as TileBoard).mayOpen;
  return canRevealHand ? ['mingpaiBtn', ...buttons] : buttons;
}
