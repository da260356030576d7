/*
 * Assembles the Guandan table from the shared card steps and the handlers for its own messages.
 * Incoming messages change the board through `guandanSteps`; `GuandanData` and `LevelBox` then
 * read their values from that board. The steps and the look share one deal time, so a change
 * reaches both.
 */
import { cardTable } from '../cardTable.ts';
import { type CardSteps, defineCardSteps } from '../client/CardClient.ts';
import { type AnnouncePlay, bottomStep, cardSteps, springStep } from '../client/steps.ts';
import { playVoice, XingPai_SoundStr } from '../client/voices.ts';
import { guandanMsg } from '../messages/guandanMsg.ts';
import { guandan } from '../rules/CardGame.ts';
import { clearSeat, setLevel, setPlace, setWild } from './changes.ts';
import { GuandanData } from './GuandanData.ts';
import { LevelBox } from './LevelBox.ts';

/** How long it takes to deal the cards, in seconds. */
const DEAL_SECONDS = 3.55;

/** Voice clips that replace the usual ones, because these patterns have other names in Guandan. */
const GUANDAN_CLIPS: Record<string, string | undefined> = { pairs: 'threePairs', plane: 'twoTriples' };

const announcePlay: AnnouncePlay = (site, follows, code, face) => {
  const clip = XingPai_SoundStr(follows, code, face);
  // Clips without an entry keep their name; only `pairs` and `plane` are swapped.
  playVoice(site, GUANDAN_CLIPS[clip] ?? clip);
};

/**
 * The shared steps are spread first, so an entry below replaces a shared one of the same name.
 */
export const guandanSteps: CardSteps = defineCardSteps(guandanMsg, {
  ...cardSteps(guandan, DEAL_SECONDS, { announcePlay }),
  BOTTOM_CARDS_TAKEN: bottomStep(guandan),
  SPRING: springStep,
  WILD_CARDS: { change: setWild, ackId: guandanMsg.WILD_CARDS },
  PLAYER_FINISHED: { change: setPlace },
  LEVELS: { change: setLevel },
  SEAT_CLEARED: { change: clearSeat },
});

/**
 * `GuandanData` multiplies its own factors: a board multiple of 8 and a partner in second place
 * (factor 3) give 24.
 */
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
