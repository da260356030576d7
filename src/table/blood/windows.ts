import './UiGamexuezdingq.ts';
import './UiGamexuezhuansz.ts';
import './uiGamexuezuserflg.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { handResult, handResultLayout } from '../families/handResult.ts';
import type { Seat } from '../protocol/seats.ts';
import { type bloodData, placeOf } from './bloodData.ts';
import { paidWords } from './paidWords.ts';

/** Everything that a seat has won and paid, and what its hand was worth. */
function wordsOf(data: bloodData, site: Seat): string {
  const paid = data.Score_details[site]?.toReversed() ?? [];
  const [, worth = ''] = data.resultWords(site)?.split(':') ?? [];
  return `${paid.map(paidWords).join(' ')}:${worth}`;
}

window('ui_blood://UiGamexzResult', handResultLayout)(handResult(wordsOf, placeOf));
