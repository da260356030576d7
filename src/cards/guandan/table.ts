import { cardTable } from '../cardTable.ts';
import type { CardSteps } from '../client/CardClient.ts';
import { bottomStep, cardSteps, springStep } from '../client/steps.ts';
import { guandanMsg } from '../messages/guandanMsg.ts';
import { guandan } from '../rules/CardGame.ts';
import { clearSeat, setLevel, setPlace, setWild } from './changes.ts';
import { GuandanData } from './GuandanData.ts';
import { LevelBox } from './LevelBox.ts';

/** How long it takes to deal the cards, in seconds. */
const DEAL_SECONDS = 3.55;

export const guandanSteps: CardSteps = {
  ...cardSteps(guandan, DEAL_SECONDS),
  112: bottomStep(guandan),
  301: springStep,
  309: { change: setWild, ackId: 309 },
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
    dealing: DEAL_SECONDS,
    buttons: -95,
    parts: [(desk) => new LevelBox(desk)],
  },
});
