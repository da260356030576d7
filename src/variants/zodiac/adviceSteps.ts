import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { isPlayingHere, type mjClientBase } from '../../table/client/mjClientBase.ts';
import { defineSteps, type Steps } from '../../table/client/steps.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { animals, stars } from './messages.ts';
import { dataOf } from './steps.ts';
import type { AdvisedHands } from './zodiacData.ts';

/** Names of the fields that store for each game whether advice opens automatically. */
const AUTO_OPEN_FIELDS: Readonly<Record<number, 'dbxlTJpaiPop' | '_12xzTJpaiPop' | undefined>> = {
  4123: 'dbxlTJpaiPop',
  4146: '_12xzTJpaiPop',
};

/** Whether new advice opens automatically; null in games where only a button opens it. */
export function isAdviceAutoOpen(): boolean | null {
  const field = AUTO_OPEN_FIELDS[globalData.gameID];
  return field ? globalData[field] : null;
}

export function setAdviceAutoOpen(isOn: boolean): void {
  const field = AUTO_OPEN_FIELDS[globalData.gameID];
  if (field) globalData.store({ [field]: isOn });
}

/**
 * Stores the server's advice on which hand to aim for. Opens its window if the player wants that and the advice is new.
 */
function handleAdvice(client: mjClientBase, advice: AdvisedHands): void {
  const data = dataOf(client);
  // Advice about the last discard may arrive after the hand has ended.
  if (!isPlayingHere() || data.isOver) return;

  // The server also sends advice to update the tiles and multiples, and again after a reconnect.
  const hasSameKinds = data.advice?.kinds.join() === advice.kinds.join();
  const isAlreadySeen = data.isBack || hasSameKinds;
  data.isBack = false;
  data.advice = advice;
  hub.uiManager.get_loaded_ui('uigame12xzBtns')?.refresh();

  const isNew = !isAlreadySeen && advice.kinds.length > 0;
  if (isNew && isAdviceAutoOpen()) showForm('uigame12xzTuiJian');
}

const valuesOf = (tiles: readonly { paiVal: number }[]) => tiles.map(({ paiVal }) => paiVal);

/** Advice that suggests one kind of hand, with the range of its possible multiples. */
export const adviceSteps: Steps<mjClientBase> = defineSteps(animals, {
  SUGGESTED_HAND: {
    play: (client, message) => {
      const { paiXingId, minBeiShu, maxBeiShu, anKeInfo, shouPaiInfo } = message;
      handleAdvice(client, {
        kinds: paiXingId ? [paiXingId] : [],
        range: [minBeiShu, maxBeiShu],
        triplets: anKeInfo.flatMap(({ anKePaiInfo }) => valuesOf(anKePaiInfo)),
        rest: valuesOf(shouPaiInfo),
      });
    },
    holdSeconds: 0,
  },
});

/** Advice that suggests several kinds of hands. */
export const multipleAdviceSteps: Steps<mjClientBase> = defineSteps(stars, {
  SUGGESTED_PATTERNS: {
    play: (client, { PaiXingIds }) => {
      handleAdvice(client, { kinds: [...new Set(PaiXingIds)].filter((id) => id !== 0) });
    },
    holdSeconds: 0,
  },
});
