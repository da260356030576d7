import { globalData } from '../../core/state/GlobalData.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import { preloadAssets } from '../../engine/assets/preloading.ts';
import { hub } from '../../hub.ts';
import type { ArrivalHandlers, mjClientBase } from '../../table/client/mjClientBase.ts';
import { defineSteps, extendStep, type Steps } from '../../table/client/steps.ts';
import { defineHandlers, type MessageOf } from '../../table/protocol/TableMessages.ts';
import { openForm } from '../../ui/forms/showForm.ts';
import { isSign } from './codes.ts';
import { animals, stars } from './messages.ts';
import { CHART_PICTURE } from './StarChart.ts';
import { dataOf, EFFECT_SECONDS, hideAfterTimeout, zodiacSteps } from './steps.ts';

/** `type` in `STARS` if some of the stars are new. */
const NEW_STARS = 1;

/**
 * Stores which stars a player has lit. If it is the user who has lit a new star, a light runs around the chart and
 * stops at it.
 */
async function showNewStar(
  client: mjClientBase,
  { site, type, xzpArr, all_xingtu }: MessageOf<typeof animals.STARS>,
): Promise<void> {
  // A message that contains no stars doesn't change those that are already known.
  if (!xzpArr.length) return;

  const { stars: starsBySeat } = dataOf(client);
  const previousStars = starsBySeat[site]?.stars ?? [];
  const litStars = xzpArr.map(({ XingVal }) => XingVal);
  const maps = all_xingtu.map(({ tuid }) => tuid);
  starsBySeat[site] = { stars: litStars, maps };
  hub.uiManager.get_loaded_ui('uigame12xzStarSign')?.refresh(site);

  // Only the player's own new stars are animated.
  const isOwnNewStar = type === NEW_STARS && site === globalData.mySite;
  if (!isOwnNewStar) return;

  // The chart has no place for stars with other numbers.
  const newStar = litStars.find((star) => isSign(star) && !previousStars.includes(star));
  if (!newStar) return;

  const form = await openForm('uigame12xzStarSign', site);
  await hideAfterTimeout(EFFECT_SECONDS.star, form, form?.runTo(newStar));
}

/** Stores by how much each seat's stars multiply its wins. */
function storeMultipliers(client: mjClientBase, { xzArr }: MessageOf<typeof animals.STAR_MULTIPLIERS>): void {
  const { starWorth } = dataOf(client);
  for (const { site, beishu } of xzArr) starWorth[site] = beishu;
  hub.uiManager.get_loaded_ui('uigame12xzStarSign')?.showTotals();
}

/** Loads the chart's picture early, because the chart is shown for the first time right after a win. */
function preloadChart(): void {
  void preloadAssets(pictureAt(CHART_PICTURE)!);
}

/** Restores the table together with all stars. */
function restore(client: mjClientBase, message: MessageOf<typeof animals.Reconect_SELF>): void {
  const data = dataOf(client);
  const maps = message.jiban_Arr ?? [];

  data.stars = message.playerData.map(({ xzData }, site) => ({
    stars: xzData.map(({ XingVal }) => XingVal),
    maps: maps[site]?.all_xingtu.map(({ tuid }) => tuid) ?? [],
  }));

  data.starWorth = message.playerData.map(({ Xingbeishu }) => Xingbeishu);
  zodiacSteps[stars.Reconect_SELF]!.play!(client, message);
}

/** Steps for the tables where animals or star signs on the tiles light up stars, which multiply wins. */
export const starSteps: Steps<mjClientBase> = defineSteps(animals, {
  OPT_INIT: extendStep(zodiacSteps[animals.OPT_INIT], preloadChart),
  Reconect_SELF: { ...zodiacSteps[stars.Reconect_SELF], play: restore },
  STARS: { play: showNewStar, holdSeconds: EFFECT_SECONDS.star },
  STAR_MULTIPLIERS: { play: storeMultipliers, holdSeconds: 0 },
});

/** Handlers that run when a message arrives, before it is queued. */
export const starArrivalHandlers: ArrivalHandlers = defineHandlers(animals, {
  // Some servers send the new multiplier after the new star, so it arrives while the chart already shows this star.
  STAR_MULTIPLIERS: storeMultipliers,
});
