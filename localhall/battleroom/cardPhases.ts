import { BattleUtils } from '../../src/battleroom/model/BattleUtils.ts';
import { E_ITEM_TYPE, FACTORS, ITEM_JB_LEVEL, ITEM_PF_LEVEL } from '../../src/battleroom/model/itemConfig.ts';
import type { HallServer } from '../HallServer.ts';
import type { Player } from '../Players.ts';
import { itemOf, useItem } from './role.ts';

/** A choice of cards before the first discard. */
export interface CardPhase {
  stype: 'Redouble' | 'UpperLimit';
  /** The player's word, the answer to it, and the field with the choice; a restored table has it under its own name. */
  asks: string;
  answers: string;
  field: 'rType' | 'uType';
  restored: 'redouble' | 'upperlimit';
  type: number;
  levels: readonly number[];
}

export const CARD_PHASES: readonly CardPhase[] = [
  {
    stype: 'Redouble',
    asks: 'C2s_Redouble',
    answers: 'S2c_p_redouble',
    field: 'rType',
    restored: 'redouble',
    type: E_ITEM_TYPE.JIA_BEI,
    levels: ITEM_JB_LEVEL,
  },
  {
    stype: 'UpperLimit',
    asks: 'C2s_UpperLimit',
    answers: 'S2c_p_max',
    field: 'uType',
    restored: 'upperlimit',
    type: E_ITEM_TYPE.PO_FAN,
    levels: ITEM_PF_LEVEL,
  },
];

/** What the clients count no card as. */
export const NO_CARD = 1;

/** The best cards of a level come last, and are taken first. */
const cardsFor = ({ type }: CardPhase, level: number) => BattleUtils.getLevelEqualItemIDs(level, type).reverse();

export const hasCards = (player: Player, phase: CardPhase): boolean =>
  phase.levels.some((level) => level && cardsFor(phase, level).some((id) => itemOf(player, id)));

/** False for a card that the player hasn't. */
export function layCard(hall: HallServer, player: Player, phase: CardPhase, code: number): boolean {
  const level = phase.levels[code];
  return !level || cardsFor(phase, level).some((id) => useItem(hall, player, id));
}

export const factorOf = ({ levels }: CardPhase, code: number): number => FACTORS[levels[code] ?? 0]!;
