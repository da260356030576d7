import { hub } from '../../hub.ts';
import { mjTools } from '../../table/mjTools.ts';
import { ownRecords } from '../board/CardBoard.ts';
import type { Message } from '../board/changes.ts';
import * as changes from '../board/changes.ts';
import type { CardClient, CardSteps } from '../client/CardClient.ts';
import { bottomStep, cardSteps, rulesOfRoom, showWord, springStep } from '../client/steps.ts';
import { playEffect, playVoice } from '../client/voices.ts';
import { doudizhu } from '../rules/CardGame.ts';
import { orderArr } from '../rules/HandAnalyser.ts';
import { bonusText } from './BottomCards.ts';
import { CardCounter } from './CardCounter.ts';
import { animateLandlordHat } from './crown.ts';
import { OpenHandButton } from './OpenHandButton.ts';

/** How long it takes to deal the cards, in seconds. */
export const DEAL_SECONDS = 3.05;
const ANNOUNCE_SECONDS = 1.2;
const FORCED_LANDLORD = 2;
/** Value of the room setting that makes the boxes around bombs blink three times. */
const BLINKS_LONG = 6;

const commonSteps = cardSteps(doudizhu, DEAL_SECONDS);

const cardCounterOf = ({ gameDesk }: CardClient) => gameDesk.part(CardCounter);

function startHand(client: CardClient, message: Message<101>): void {
  commonSteps[101]!.play!(client, message);
  cardCounterOf(client)?.reset();
}

function deal(client: CardClient, message: Message<110>): void {
  commonSteps[110]!.play!(client, message);
  const offer = client.gameDesk.part(OpenHandButton);
  offer?.offer();
  client.later(DEAL_SECONDS, () => {
    offer?.close();
    showBombs(client);
  });
}

/** Highlights the bombs of a new hand with boxes. */
function showBombs({ game, board, gameDesk }: CardClient): void {
  const [blinkSetting] = rulesOfRoom();
  for (const { mainpai } of game.analyser.getBombInPokerHands(orderArr(ownRecords(game, board)), true)) {
    const ids = mainpai.map(({ val }) => val);
    gameDesk.hand.glow(ids, blinkSetting === BLINKS_LONG ? 3 : 1);
  }
}

function announceLandlord(client: CardClient, { dizuSite, dizhu_type }: Message<328>): void {
  playEffect('effect_dizhu');
  animateLandlordHat(client, dizuSite);
  if (dizhu_type === FORCED_LANDLORD) hub.UiToast.showToast('没有人叫地主，第三次第一家强叫地主', 1.5);
}

/** Shows the bonus of the bottom cards once they are turned up. */
function showBonus(client: CardClient): void {
  const words = bonusText(client.board.bonus);
  if (words) client.later(0.5, () => client.gameDesk.effects.showText(words, [0, 200], 0.8));
}

/** Steps that Dou-Di-Zhu adds to those of all card tables: calling, the bottom cards, open hands, and card counters. */
export const doudizhuSteps: CardSteps = {
  ...commonSteps,
  101: { ...commonSteps[101], play: startHand },
  110: { ...commonSteps[110], play: deal },
  30: { ...commonSteps[30], play: (client) => cardCounterOf(client)?.offer() },
  112: { ...bottomStep(doudizhu), play: showBonus },
  301: springStep,
  302: { change: changes.restoreCalling },
  311: { change: changes.startCallTurn('call'), play: (client) => cardCounterOf(client)?.offer() },
  312: { change: changes.setCallAnswer, play: showWord },
  313: { change: changes.startCallTurn('grab') },
  314: { change: changes.setGrabAnswer, play: showWord },
  318: { change: changes.openHands },
  320: {
    play: ({ gameDesk }, { site, opt }: Message<320>) => {
      playVoice(site, 'eff_brightcard');
      gameDesk.effects.openHand(mjTools.site_2_index(site), opt);
    },
  },
  323: {
    play: ({ data }, parts: Message<323>) => {
      data.multiples = parts;
    },
  },
  325: { change: changes.setTask },
  326: { change: changes.setBottomCards },
  328: { change: changes.setLandlord, play: announceLandlord, ackId: 328, ackAfter: ANNOUNCE_SECONDS },
  330: { change: changes.updateCounter },
};
