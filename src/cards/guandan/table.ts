import { cardTable } from '../cardTable.ts';
import type { CardStep, CardSteps } from '../client/CardClient.ts';
import { bottomStep, cardSteps, springStep } from '../client/steps.ts';
import { guandanMsg } from '../messages/guandanMsg.ts';
import { guandan } from '../rules/CardGame.ts';
import { clearSeat, setLevel, setPlace, setWild } from './changes.ts';
import { GuandanData } from './GuandanData.ts';
import { LevelBox } from './LevelBox.ts';

/** Seconds for which the cards are dealt. */
const DEALING = 3.55;

const common = cardSteps(guandan, DEALING);

/** Somebody may be named as who deals; that doesn't set him against his partner. */
const inPairs = ({ change, ...step }: CardStep): CardStep => ({
  ...step,
  change: (board, message) => {
    change!(board, message);
    board.landlord = -1;
  },
});

export const guandanSteps: CardSteps = {
  ...common,
  112: inPairs(bottomStep),
  301: springStep,
  503: inPairs(common[503]!),
  309: { change: setWild, ack: 309 },
  312: { change: setPlace },
  313: { change: setLevel },
  314: { change: clearSeat },
};

export default cardTable({
  game: guandan,
  messages: guandanMsg,
  steps: guandanSteps,
  data: GuandanData,
  head: [-506, -118],
  look: {
    fan: { size: 'narrow', y: -260, most: 59 },
    dealing: DEALING,
    buttons: -95,
    parts: [(desk) => new LevelBox(desk)],
  },
});
