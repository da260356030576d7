import './UiGamexuezdingq.ts';
import './UiGamexuezhuansz.ts';
import './uiGamexuezuserflg.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { handResult, handResultLayout } from '../families/handResult.ts';
import type { Seat } from '../protocol/seats.ts';
import { type bloodData, placeOf } from './bloodData.ts';
import { paidWords } from './paidWords.ts';

/** Everything that a seat has won and paid, with the names and the value of its hand. */
function wordsOf(data: bloodData, site: Seat): string {
  const paid = data.Score_details[site]?.toReversed() ?? [];
  const [kinds = '', worth = ''] = data.scoreOf(site)?.strContent.split(':') ?? [];
  // A payment names at most one of these, so the others are added.
  const others = kinds.split(' ').filter((kind) => !paid.some(({ detail }) => detail === kind));
  return `${[...others, ...paid.map(paidWords)].join(' ')}:${worth}`;
}

const result = handResult({ textOf: wordsOf, markOf: placeOf, lightsWinners: true });
window('ui_blood://UiGamexzResult', handResultLayout)(result);
