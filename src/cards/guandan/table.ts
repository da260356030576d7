import { cardTable } from '../cardTable.ts';
import { type CardSteps, defineCardSteps } from '../client/CardClient.ts';
import { bottomStep, cardSteps, springStep } from '../client/steps.ts';
import { guandanMsg } from '../messages/guandanMsg.ts';
import { guandan } from '../rules/CardGame.ts';
import { clearSeat, setLevel, setPlace, setWild } from './changes.ts';
import { GuandanData } from './GuandanData.ts';
import { LevelBox } from './LevelBox.ts';

/** How long it takes to deal the cards, in seconds. */
const DEAL_SECONDS = 3.55;

export const guandanSteps: CardSteps = defineCardSteps(guandanMsg, {
  ...cardSteps(guandan, DEAL_SECONDS),
  BOTTOM_CARDS_TAKEN: bottomStep(guandan),
  SPRING: springStep,
  WILD_CARDS: { change: setWild, ackId: guandanMsg.WILD_CARDS },
  PLAYER_FINISHED: { change: setPlace },
  LEVELS: { change: setLevel },
  SEAT_CLEARED: { change: clearSeat },
});

export default cardTable({
  game: guandan,
  messages: guandanMsg,
  steps: guandanSteps,
  data: GuandanData,
  ownPanelAt: [-506, -118],
  look: {
    fan: { size: 'narrow', y: -260, maxDistance: 59 },
    dealSeconds: DEAL_SECONDS,
    buttonsY: -95,
    parts: [(desk) => new LevelBox(desk)],
  },
});
