import { BattleUtils } from '../../src/battleroom/model/BattleUtils.ts';
import { CARD_FACTORS, E_ITEM_TYPE, ITEM_JB_LEVEL, ITEM_PF_LEVEL } from '../../src/battleroom/model/itemConfig.ts';
import { type BattleMessage, battleServer } from '../../src/battleroom/net/schema.ts';
import type { HallServer } from '../HallServer.ts';
import type { Player } from '../Players.ts';
import { itemOf, useItem } from './role.ts';

/**
 * A phase before the first discard in which players can use one kind of card to win more: cards that multiply the
 * stake, or cards that raise the payout cap.
 */
export interface CardPhase {
  stype: 'Redouble' | 'UpperLimit';
  /** Creates the reply to a player who has chosen a card. */
  replyTo(reply: { result: boolean; pid: number }, code?: number): BattleMessage;
  /** The field with the player's chosen card, in the message that restores a table after a reconnect. */
  restored: 'redouble' | 'upperlimit';
  type: number;
  levels: readonly number[];
}

export const REDOUBLE: CardPhase = {
  stype: 'Redouble',
  replyTo: (reply, rType) => [battleServer.S2c_p_redouble, { ...reply, rType }],
  restored: 'redouble',
  type: E_ITEM_TYPE.JIA_BEI,
  levels: ITEM_JB_LEVEL,
};

export const UPPER_LIMIT: CardPhase = {
  stype: 'UpperLimit',
  replyTo: (reply, uType) => [battleServer.S2c_p_max, { ...reply, uType }],
  restored: 'upperlimit',
  type: E_ITEM_TYPE.PO_FAN,
  levels: ITEM_PF_LEVEL,
};

/** The code that clients send to use no card. */
export const NO_CARD = 1;

/** Within a level, the cards that last longest come last. The list is reversed so that these are used first. */
const cardsFor = ({ type }: CardPhase, level: number) => BattleUtils.getLevelEqualItemIDs(level, type).reverse();

export const hasCards = (player: Player, phase: CardPhase): boolean =>
  phase.levels.some((level) => level && cardsFor(phase, level).some((id) => itemOf(player, id)));

/** Uses the chosen card. Returns false if the player doesn't have it. */
export function useCard(hall: HallServer, player: Player, phase: CardPhase, code: number): boolean {
  const level = phase.levels[code];
  return !level || cardsFor(phase, level).some((id) => useItem(hall, player, id));
}

export const factorOf = ({ levels }: CardPhase, code: number): number => CARD_FACTORS[levels[code] ?? 0]!;
