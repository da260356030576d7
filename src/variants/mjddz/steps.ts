import { type CardClient, type CardSteps, defineCardSteps, extendCardStep } from '../../cards/client/CardClient.ts';
import { cardSteps } from '../../cards/client/steps.ts';
import { playEffect, playVoice, XingPai_SoundStr } from '../../cards/client/voices.ts';
import { cardValue } from '../../cards/rules/cardIds.ts';
import { pokerHandType as t } from '../../cards/rules/patterns.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';
import { signInAgain } from '../../net/login/signInAgain.ts';
import { announceDraw } from '../../table/client/end.ts';
import type { MjSoundBase } from '../../table/client/MjSoundBase.ts';
import { shareDesk } from '../../table/client/sharedDesk.ts';
import { announceHand, handleReady } from '../../table/client/start.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { showJackpot } from '../../table/shows/jackpot/showJackpot.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { messages } from './messages.ts';
import {
  askForHou,
  askToGive,
  callHou,
  completeRestore,
  endExchange,
  exchange,
  giveTurn,
  recordChoice,
  refuseHou,
  replaceHand,
  resetTileState,
  restoreTileState,
  revealHand,
  setLastPlace,
  setMultiple,
  setPlace,
  type TileBoard,
  updateCounter,
} from './TileBoard.ts';
import type { TileData } from './TileData.ts';
import type { TileTable } from './TileTable.ts';
import { isFlower, tileGame } from './tileGame.ts';

export const DEALING_SECONDS = 3.3;
/** Lowest value of the desk state at which tiles are being played. */
const PLAYING_STATE = 11;
/** Result of a hand that ended without a winner. */
const DRAWN_RESULT = 1;

/**
 * Announces a play. Single tiles are announced by name, pairs not at all, and two white dragons like any other bomb.
 */
function announcePlay(site: number, follows: boolean, code: number, face: number): void {
  const isSingle = code === t._1_0;
  if (isSingle) {
    void (globalData.gameSound as MjSoundBase).playOper(site, Opt_Enum_MJ.OPT_CHU_PAI, face);
    return;
  }

  const isPair = code === t._2_0;
  if (isPair) return;

  const areTwoWhiteDragons = code === t._2_w;
  const announcedCode = areTwoWhiteDragons ? t._4_y : code;
  playVoice(globalData.mySite, XingPai_SoundStr(follows, announcedCode, face));
}

const commonSteps = cardSteps(tileGame, DEALING_SECONDS, { announcePlay, playingState: PLAYING_STATE });
const tableOf = ({ gameDesk }: CardClient) => gameDesk as TileTable;
const boardOf = ({ board }: CardClient) => board as TileBoard;
const dataOf = ({ data }: CardClient) => data as TileData;

/** Shows the exchange of tiles with the partner, then briefly raises the received tiles. */
async function showExchange(client: CardClient): Promise<void> {
  const { arriving } = boardOf(client);
  if (!arriving.length) return;

  await tableOf(client).showExchange();
  // A reconnect may have restored the table meanwhile.
  if (boardOf(client).arriving !== arriving) return;

  endExchange(boardOf(client));
  client.align();
  await tableOf(client).raiseBriefly(arriving);
}

/** How far above the player's place their own announcement is shown, so that it doesn't cover their buttons. */
const OWN_HOU_HEIGHT = 90;

/**
 * Announces that a player plays alone. The text is only shown briefly, because the player leads at once and then needs
 * the space for their tiles.
 */
function showHou({ gameDesk, board }: CardClient, { site, con }: MessageOf<typeof messages.PLAY_ALONE>): void {
  const area = gameDesk.areaOf(site);
  if (con !== 0 || !area) return;
  playEffect('effect_dizhu');

  const [x, y] = area.middleOfPlay;
  const height = site === board.own ? OWN_HOU_HEIGHT : 0;
  gameDesk.effects.showWord('tiles/call-hou', [x, y + height], 1, [231, 110]);
}

/** Announces that another player has revealed their hand. The player's own hand is announced when they tap the button. */
function announceRevealedHand({ board }: CardClient, { pSite, paiArr }: MessageOf<typeof messages.SHOWN_HAND>): void {
  // After a reconnect, the server sends revealed hands again. These have fewer tiles once their players have played.
  const isNew = paiArr.length === tileGame.deal;
  if (isNew && pSite !== board.own) playVoice(pSite, 'eff_brightcard');
}

/** Raises the player's wild tiles for a moment. */
function showWild(client: CardClient): void {
  const ownCards = client.board.seats[client.board.own]?.cards ?? [];
  void tableOf(client).raiseBriefly(ownCards.filter((id) => isFlower(cardValue(id))));
}

/** Shows how full the coin room's jackpot is. */
const showFillLevel = () => showJackpot((form) => form.initLayer());

function beginHand(client: CardClient): void {
  // The player can no longer start the hand themselves.
  dataOf(client).gold_can_ready = false;
  hub.uiManager.HideFrm('uiGameGoldReady');

  showFillLevel();
  if (globalData.isForCoins()) announceHand(client);
}

/** How this table handles messages: like other card games, with some differences. */
export const tileSteps: CardSteps = defineCardSteps(messages, {
  ...commonSteps,
  // `OPT_ZHUANGCHU_PAI` names the first player before the tiles are exchanged, so it mustn't start their turn.
  OPT_ZHUANGCHU_PAI: undefined,
  // In other card games, this message stops all requests until the next hand. Here the server still accepts them.
  END_TYPE: undefined,
  // The desk no longer exists.
  room_99: { play: signInAgain },
  OPT_READY: { play: (client, message) => handleReady({ data: dataOf(client) }, message) },
  OPT_INIT: extendCardStep(commonSteps[messages.OPT_INIT], { change: resetTileState, play: beginHand }),
  OPT_RECONECT: extendCardStep(commonSteps[messages.OPT_RECONECT], {
    change: completeRestore,
    play: showFillLevel,
  }),
  OPT_REFLASH_SITE: {
    ...commonSteps[messages.OPT_REFLASH_SITE],
    play: async (client, message) => {
      const areSeatsFilled = await commonSteps[messages.OPT_REFLASH_SITE]!.play!(client, message);
      if (!areSeatsFilled) return;
      shareDesk({ gameDesk: tableOf(client) });
      client.align();
    },
  },
  OPT_FA_PAI: { ...commonSteps[messages.OPT_FA_PAI], play: (client, { touzArr }) => tableOf(client).deal(touzArr) },
  TURN: { change: giveTurn },
  PLAY_258: commonSteps[t._1_0],
  MULTIPLIER: { change: setMultiple },
  HAND_STATE: {
    change: restoreTileState,
    play: ({ board }, { curr_opercode, site }) => {
      if (curr_opercode === messages.PLAY_ALONE_REQUEST && site !== board.own)
        hub.UiToast.showToast('等待其他玩家选择吼牌');
    },
  },
  PLAY_ALONE_REQUEST: { change: askForHou },
  PLAY_ALONE: { change: callHou, play: showHou },
  GIVE_TILES_REQUEST: { change: askToGive },
  TILES_EXCHANGED: { change: exchange, play: showExchange, ackId: messages.TILES_EXCHANGED, ackAfter: 1.5 },
  WILD_CARDS: { play: showWild, ackId: messages.WILD_CARDS, ackAfter: 1 },
  TILES_CHOSEN: { change: recordChoice },
  PLAYER_FINISHED: { change: setPlace },
  NEW_HAND: { change: replaceHand },
  SHOWN_HAND: { change: revealHand, play: announceRevealedHand },
  PLAY_ALONE_REFUSED: { change: refuseHou },
  TILE_COUNTS: { change: updateCounter },
  OPT_DAOPAI: {
    ...extendCardStep(commonSteps[messages.OPT_DAOPAI], {
      change: setLastPlace,
      play: () => hub.AudioHelper.Self?.playClip(AudioName.desk_daopai),
    }),
    ackId: messages.OPT_DAOPAI,
    ackAfter: 3,
  },
  Opt_END: {
    play: (_client, { overtype }) => {
      if (overtype === DRAWN_RESULT) void announceDraw();
    },
  },
  coinHandSettled: extendCardStep(commonSteps[Hall.coinHandSettled.id], {
    play: () => showJackpot((form) => void form.updateprogress(true)),
  }),
  jackpotWon: { play: (_client, jackpot) => showJackpot((form) => form.setData(jackpot)) },
});
