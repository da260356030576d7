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

/** Returns the words for a seat in the details of a hand. The payments are listed with the patterns. */
function wordsOf(data: bloodData, site: Seat) {
  const { patterns, details } = data.sentWords(site);

  // The payments are stored newest first, but listed in their order.
  const payments = data.Score_details[site]?.toReversed() ?? [];

  // A payment names at most one of the hand's patterns, so those without a payment are added.
  const paidPatterns = payments.map(({ detail }) => detail);
  const unpaidPatterns = patterns.filter((pattern) => !paidPatterns.includes(pattern));

  return { patterns: [...unpaidPatterns, ...payments.map(paymentText)], details };
}

const result = handResult({ wordsOf, markOf: winnerPlaceOf, highlightsWinners: true });
window('ui_blood://UiGamexzResult', handResultLayout)(result);
