/*
 * Builds scenes of the versus modes, each stored under a name and ready to be run. Some scenes
 * just open a window, while the match scenes go through play, which enters the game, waits for a
 * board and removes pairs by hints. All of them work on the shared state in globalData and hub, so
 * enter has to finish before a scene touches the board or the desk.
 */
import { globalData } from '../../../core/state/GlobalData.ts';
import { sleep } from '../../../core/timers/sleep.ts';
import { openForm, type Shot } from '../../../demo/shots.ts';
import { hub } from '../../../hub.ts';
import { C10TTL_MODE } from '../../../services/rooms/c10ttl.ts';
import type { WindowName } from '../../../ui/forms/Forms.ts';
import type { c10ttlGameDesk } from '../board/c10ttlGameDesk.ts';
import { enter, over } from '../maketen.shots.ts';
import { createRoom } from './rooms.ts';
import { searchOpponent } from './search.ts';

const waitForWindow = async (name: WindowName) => {
  while (!hub.uiManager.getUIVisible(name)) await sleep(50);
};
const board = () => globalData.c10_GameDesk as c10ttlGameDesk;

/** Plays against a bot until some pairs have been removed. */
async function play(mode: number, pairs: number): Promise<void> {
  await enter();
  hub.deskManager.checkAndEnterGameC10ttlByRoomId(mode);

  if (mode === C10TTL_MODE.ENDLESS) {
    await waitForWindow('c10ttlEndlessMatching');
    // Not awaited, because the loop below watches for the board itself.
    void searchOpponent();
  }

  while (!board().game) await sleep(50);
  if (mode === C10TTL_MODE.ENDLESS) await board().oping_fanpai(0);

  for (let i = 0; i < pairs; i++) {
    // A hint is taken at rest, so that no move starts while the previous one is still running.
    while (!board().isAtRest) await sleep(50);
    await board().takeHint();
    await sleep(500);
  }
}

const resultShot = (isWin: boolean, mode: number): Shot => {
  return async () => {
    // Zero pairs means that the match is merely dealt. That is still needed, because the lookup of
    // the opponent below throws if deskPlayers holds nobody else.
    await play(mode, 0);

    const makeResult = (user_id: number, isWinner: boolean) => ({
      user_id,
      dianpao_num: Number(isWinner),
      zimo_num: isWinner ? 11 : 10,
      real_score: isWinner ? 5460 : 1280,
    });

    const opponentId = globalData.deskPlayers.find(({ uid }) => uid !== globalData.myUid)!.uid;
    await openForm('c10ttlGoldDiss', {
      players: [makeResult(opponentId, !isWin), makeResult(globalData.myUid, isWin)],
    });
  };
};

export const shots: Record<string, Shot> = {
  tenAgainst: over('c10ttlNetPlay'),
  tenMatching: async () => {
    await enter();
    await openForm('c10ttlMatching', { uids: [globalData.myUid] });
  },
  tenEndlessPage: over('c10ttlEndlessMatching'),
  tenFight: () => play(C10TTL_MODE.FIGHT, 3),
  tenEndless: () => play(C10TTL_MODE.ENDLESS, 5),
  tenExchange: async () => {
    await play(C10TTL_MODE.FIGHT, 0);
    while (!board().isAtRest) await sleep(50);
    // Not awaited, so the scene ends 250 ms into the exchange instead of after it.
    void board().exchange();
    await sleep(250);
  },
  tenMatchWon: resultShot(true, C10TTL_MODE.FIGHT),
  tenMatchLost: resultShot(false, C10TTL_MODE.FIGHT),
  tenFriends: async () => {
    await enter();
    await createRoom();
    await sleep(600);
  },
  tenLive: async () => {
    await enter();
    globalData.currExchangeData = { exchange_code: '888888', expired: 9_999_999_999 };
    board().game_Data.game_mode = C10TTL_MODE.SIMPLENESS;
    board().game_start();
    hub.uiManager.HideFrm('c10ttlStart', false);
  },
  tenJoin: over('c10ttlJoinBf'),
};
