/*
 * Describes the Dou-Di-Zhu table to `cardTable` as plain data: rules, messages, steps and look.
 * Each entry in `parts` is a factory, so importing this module builds nothing; a part comes into
 * being when its factory gets a desk and a client.
 */
import { cardTable } from '../cardTable.ts';
import { ddzMsg } from '../messages/ddzMsg.ts';
import { doudizhu } from '../rules/CardGame.ts';
import { BottomCards } from './BottomCards.ts';
import { CardCounter } from './CardCounter.ts';
import { OpenHandButton } from './OpenHandButton.ts';
import { DEAL_SECONDS, doudizhuSteps } from './steps.ts';

export default cardTable({
  game: doudizhu,
  messages: ddzMsg,
  steps: doudizhuSteps,
  ownPanelAt: [-506, -96],
  look: {
    fan: { size: 'hand', y: -246, maxDistance: 66 },
    dealSeconds: DEAL_SECONDS,
    buttonsY: -75,
    parts: [
      (desk, client) => new BottomCards(desk, client),
      (desk, client) => new CardCounter(desk, client),
      (desk, client) => new OpenHandButton(desk, client),
    ],
  },
  details: 'UiPokerDissInfo',
});
