import './UiGamexuezdingq.ts';
import './UiGamexuezhuansz.ts';
import './uiGamexuezuserflg.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { type HandResult, handResult, handResultLayout } from '../families/handResult.ts';
import type { Seat } from '../protocol/seats.ts';
import { type bloodData, winnerPlaceOf } from './bloodData.ts';
import { paymentText } from './paymentText.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    UiGamexzResult: HandResult;
  }
}

/** Returns the text for a seat in the settlement: its scoring patterns and payments, then the value of its hand. */
function resultText(data: bloodData, site: Seat): string {
  // The server sends the patterns, separated by spaces, then a colon and the value.
  const [patternsText = '', handValue = ''] = data.scoreOf(site)?.strContent.split(':') ?? [];
  const patterns = patternsText.split(' ');

  // The payments are stored newest first, but listed in their order.
  const payments = data.Score_details[site]?.toReversed() ?? [];

  // A payment names at most one of the hand's patterns, so those without a payment are added.
  const paidPatterns = payments.map(({ detail }) => detail);
  const unpaidPatterns = patterns.filter((pattern) => !paidPatterns.includes(pattern));

  const lines = [...unpaidPatterns, ...payments.map(paymentText)];
  return `${lines.join(' ')}:${handValue}`;
}

const result = handResult({ textOf: resultText, markOf: winnerPlaceOf, highlightsWinners: true });
window('ui_blood://UiGamexzResult', handResultLayout)(result);
