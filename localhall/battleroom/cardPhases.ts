import { BattleUtils } from '../../src/battleroom/model/BattleUtils.ts';
import { CARD_FACTORS, E_ITEM_TYPE, ITEM_JB_LEVEL, ITEM_PF_LEVEL } from '../../src/battleroom/model/itemConfig.ts';
import type { HallServer } from '../HallServer.ts';
import type { Player } from '../Players.ts';
import { itemOf, useItem } from './role.ts';

/** A phase before the first discard in which players can use cards on the hand. */
export interface CardPhase {
  stype: 'Redouble' | 'UpperLimit';
  /**
   * The client's message, the reply to it, and the field that holds the choice. `restored` is the field for the same
   * choice in a restored table.
   */
  requestName: string;
  answers: string;
  field: 'rType' | 'uType';
  restored: 'redouble' | 'upperlimit';
  type: number;
  levels: readonly number[];
}

export const CARD_PHASES: readonly CardPhase[] = [
  {
    stype: 'Redouble',
    requestName: 'C2s_Redouble',
    answers: 'S2c_p_redouble',
    field: 'rType',
    restored: 'redouble',
    type: E_ITEM_TYPE.JIA_BEI,
    levels: ITEM_JB_LEVEL,
  },
  {
    stype: 'UpperLimit',
    requestName: 'C2s_UpperLimit',
    answers: 'S2c_p_max',
    field: 'uType',
    restored: 'upperlimit',
    type: E_ITEM_TYPE.PO_FAN,
    levels: ITEM_PF_LEVEL,
  },
];

/** The code that clients send to use no card. */
export const NO_CARD = 1;

/** Reversed, because the best cards of a level come last and are used first. */
const cardsFor = ({ type }: CardPhase, level: number) => BattleUtils.getLevelEqualItemIDs(level, type).reverse();

export const hasCards = (player: Player, phase: CardPhase): boolean =>
  phase.levels.some((level) => level && cardsFor(phase, level).some((id) => itemOf(player, id)));

/** Uses up the chosen card. Returns false if the player has none. */
export function useCard(hall: HallServer, player: Player, phase: CardPhase, code: number): boolean {
  const level = phase.levels[code];
  return !level || cardsFor(phase, level).some((id) => useItem(hall, player, id));
}

export const factorOf = ({ levels }: CardPhase, code: number): number => CARD_FACTORS[levels[code] ?? 0]!;
