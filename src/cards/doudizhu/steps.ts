import { hub } from '../../hub.ts';
import { mjTools } from '../../table/mjTools.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { ownRecords } from '../board/CardBoard.ts';
import * as changes from '../board/changes.ts';
import { type CardClient, type CardSteps, defineCardSteps, extendCardStep } from '../client/CardClient.ts';
import {
  BOTTOM_CARDS_TURN,
  bottomStep,
  cardSteps,
  coinRoomOptions,
  SPRING_DELAY,
  showWord,
  springStep,
} from '../client/steps.ts';
import { playEffect, playVoice } from '../client/voices.ts';
import { ddzMsg } from '../messages/ddzMsg.ts';
import { doudizhu } from '../rules/CardGame.ts';
import { orderArr } from '../rules/HandAnalyser.ts';
import { BottomCards, bonusText } from './BottomCards.ts';
import { CardCounter } from './CardCounter.ts';
import { animateLandlordHat } from './crown.ts';
import { OpenHandButton } from './OpenHandButton.ts';

/** How long it takes to deal the cards, in seconds. */
export const DEAL_SECONDS = 3.05;
const ANNOUNCE_SECONDS = 1.2;
/** Where the bonus for the bottom cards is announced: below the card counter. */
const BONUS_PLACE = [0, 110] as const;
/**
 * Value of `dizhu_type` if nobody has called in any of the three deals, so that the first player must be the landlord.
 */
const FORCED_LANDLORD = 2;
/** With this value of the room setting `bombBlinks`, the boxes around bombs blink three times, otherwise once. */
const BLINKS_LONG = 6;

const commonSteps = cardSteps(doudizhu, DEAL_SECONDS);

const cardCounterOf = ({ gameDesk }: CardClient) => gameDesk.part(CardCounter);

/** Lets the player lay their hand open while the cards are dealt, and then highlights the bombs in it. */
function accompanyDeal(client: CardClient): void {
  const openHandButton = client.gameDesk.part(OpenHandButton);
  openHandButton?.startCountdown();
  client.later(DEAL_SECONDS, () => {
    openHandButton?.close();
    highlightBombs(client);
  });
}

/** Highlights the bombs of a new hand with boxes. */
function highlightBombs({ game, board, gameDesk }: CardClient): void {
  const blinkCount = coinRoomOptions().bombBlinks === BLINKS_LONG ? 3 : 1;
  const hand = orderArr(ownRecords(game, board));
  const largestBombs = game.analyser.getBombInPokerHands(hand, true);
  for (const { mainpai } of largestBombs) {
    const ids = mainpai.map(({ val }) => val);
    gameDesk.hand.glow(ids, blinkCount);
  }
}

function announceLandlord(client: CardClient, { dizuSite, dizhu_type }: MessageOf<typeof ddzMsg.LANDLORD>): void {
  playEffect('effect_dizhu');
  animateLandlordHat(client, dizuSite);
  if (dizhu_type === FORCED_LANDLORD) hub.UiToast.showToast('没有人叫地主，第三次第一家强叫地主', 1.5);
}

/** Gives the landlord the bottom cards, and shows their bonus once they are turned up. */
function giveBottomCards(client: CardClient): void {
  const { board, gameDesk } = client;
  gameDesk.part(BottomCards)?.giveTo(gameDesk.areaOf(board.landlord));

  const text = bonusText(board.bonus);
  if (text) client.later(BOTTOM_CARDS_TURN, () => gameDesk.effects.showText(text, BONUS_PLACE, 0.8));
}

/** If the multiplier has changed because of a spring, shows the old one until the spring has been announced. */
function holdMultiplier({ gameDesk }: CardClient, { opt: cause }: MessageOf<typeof ddzMsg.MULTIPLIER>): void {
  if (cause !== ddzMsg.SPRING) return;

  const bottomCards = gameDesk.part(BottomCards);
  bottomCards?.holdMultiple();
  gameDesk.afterEffects(SPRING_DELAY, () => bottomCards?.popMultiple());
}

/** Steps that Dou-Di-Zhu adds to those of all card tables: calling, the bottom cards, open hands, and card counters. */
export const doudizhuSteps: CardSteps = defineCardSteps(ddzMsg, {
  ...commonSteps,
  OPT_FA_PAI: extendCardStep(commonSteps[ddzMsg.OPT_FA_PAI], { play: accompanyDeal }),
  OPT_ZHUANGCHU_PAI: extendCardStep(commonSteps[ddzMsg.OPT_ZHUANGCHU_PAI], {
    play: (client) => cardCounterOf(client)?.useIfWanted(),
  }),
  BOTTOM_CARDS_TAKEN: extendCardStep(bottomStep(doudizhu), { play: giveBottomCards }),
  MULTIPLIER: extendCardStep(commonSteps[ddzMsg.MULTIPLIER], { play: holdMultiplier }),
  SPRING: springStep,
  CALL_STATE: { change: changes.restoreCalling },
  CALL_REQUEST: { change: changes.startCallTurn('call'), play: (client) => cardCounterOf(client)?.useIfWanted() },
  CALL: { change: changes.setCallAnswer, play: showWord },
  GRAB_REQUEST: { change: changes.startCallTurn('grab') },
  GRAB: { change: changes.setGrabAnswer, play: showWord },
  OPEN_HANDS: { change: changes.openHands },
  OPEN_HAND: {
    play: ({ gameDesk }, { site, opt }) => {
      playVoice(site, 'eff_brightcard');
      gameDesk.effects.announceOpenHand(mjTools.site_2_index(site), opt);
    },
  },
  MULTIPLIER_FACTORS: {
    play: ({ data }, parts) => {
      data.multiples = parts;
    },
  },
  LAST_PLAY_TASK: { change: changes.setTask },
  BOTTOM_CARDS_SHOWN: { change: changes.setBottomCards },
  LANDLORD: { change: changes.setLandlord, play: announceLandlord, ackId: ddzMsg.LANDLORD, ackAfter: ANNOUNCE_SECONDS },
  CARD_COUNTS: { change: changes.updateCounter },
});
