/*
 * Defines two windows that ask, before the first discard, which card to use for the hand. Both
 * take their behaviour from `cardChoice` and differ only in item type, texts, code table and the
 * message that carries the chosen code.
 */
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { E_ITEM_TYPE, ITEM_JB_LEVEL, ITEM_PF_LEVEL } from '../model/itemConfig.ts';
import { battleConnection } from '../net/BattleConnection.ts';
import { battleServer } from '../net/schema.ts';
import { type CardChoice, cardChoice, choiceLayout } from './cardChoice.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigamebgbjgjiabei: CardChoice;
    uigamebgbjgjiafan: CardChoice;
  }
}

@window('battle_offers://uigamebgbjgjiabei', choiceLayout)
export class uigamebgbjgjiabei extends cardChoice({
  type: E_ITEM_TYPE.JIA_BEI,
  name: '加倍',
  question: '要加倍吗？',
  effect: '胡牌时底分翻倍',
  // Declining sends 1, not 0, because `choose` takes the last index of level 0 in the code table.
  sendCode: (rType) => battleConnection.send(battleServer.C2s_Redouble, { rType }),
  levelsByCode: ITEM_JB_LEVEL,
}) {}

@window('battle_offers://uigamebgbjgjiafan', choiceLayout)
export class uigamebgbjgjiafan extends cardChoice({
  type: E_ITEM_TYPE.PO_FAN,
  name: '破番',
  question: '要破番吗？',
  effect: '胡牌时突破最大番数',
  sendCode: (uType) => battleConnection.send(battleServer.C2s_UpperLimit, { uType }),
  levelsByCode: ITEM_PF_LEVEL,
}) {}
