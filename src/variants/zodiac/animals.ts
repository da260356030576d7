import { tableData } from '../../core/state/openTable.ts';
import type { HandScores, WinValue } from '../../core/wire/hall/coinRooms.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { COPIED_FLAG, wonTilesOf } from '../../table/board/Board.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { defineSteps, type Step, storeInData } from '../../table/client/steps.ts';
import { flowSteps } from '../../table/flow/flowSteps.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { adviceSteps } from './adviceSteps.ts';
import { chosenFaces } from './faces.ts';
import { animalKinds } from './kinds.ts';
import { animals } from './messages.ts';
import { starMoveReaders } from './recorded.ts';
import { starArrivalHandlers, starSteps } from './starSteps.ts';
import { angrySteps, zodiacSteps } from './steps.ts';
import { voiceFor } from './voice.ts';
import { zodiac } from './zodiac.ts';
import { animalData } from './zodiacData.ts';

/** The voice of this table. If several players win on one discard, it only announces the first win. */
class AnimalVoice extends voiceFor(animalKinds) {
  override async playOper(site: Seat, code: number, tile = 0): Promise<void> {
    const { board } = tableData(animalData);
    const isShared = code === Opt_Enum_MJ.OPT_HU && wonTilesOf(board.seats[site]!).at(-1)?.flag === COPIED_FLAG;
    if (!isShared) await super.playOper(site, code, tile);
  }
}

/**
 * Returns the step that handles payments. The client confirms those for which `needsConfirmation` returns true as soon
 * as it has shown them. For other payments, the server sends a separate request.
 */
export const paymentStep = (needsConfirmation: (scores: HandScores) => boolean): Step<mjClientBase> => ({
  ...flowSteps[Hall.coinsPaid.id],
  ackId: (scores: HandScores) => (needsConfirmation(scores) ? animals.SHOWN_REQUEST : undefined),
});

/**
 * The table whose tiles show animals. Melds and wins with these tiles light up stars, which multiply the player's wins.
 */
export default zodiac({
  data: animalData,
  voice: AnimalVoice,
  messages: animals,
  faces: chosenFaces,
  tiles: 99,
  arrivals: starArrivalHandlers,
  moveReaders: starMoveReaders,
  steps: defineSteps(animals, {
    ...zodiacSteps,
    ...angrySteps,
    ...adviceSteps,
    ...starSteps,
    coinsPaid: paymentStep(({ players2 }) => !!players2?.length),
    /** How many coins the player would win with the offered win. */
    winValueChanged: storeInData<animalData, WinValue>(({ score = 0 }) => ({ coins: score })),
  }),
});
