import { D } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { BATTLE_ROOM_GAME, MAKE_TEN } from '../../core/constants/GameScence.ts';
import { PlayType } from '../../core/constants/PlayType.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { BfStatus } from '../../core/state/BfStatus.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { navTo } from '../../core/tools/navigation.ts';
import { OneAtATime } from '../../core/tools/OneAtATime.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { firstGifts } from './firstGifts.ts';

declare module '../../core/state/tableRecords.ts' {
  interface RoomToEnter {
    /** The room's rules, from its configuration row. */
    rule?: any;
  }
}

declare module '../../core/events/Events.ts' {
  interface Events {
    on_game_re_coonected: [];
  }
}

/** Where the player belongs, according to the login's response. Fields that don't apply are 0. */
export interface PlayerPlace {
  desk_id: number;
  play_type: number;
  room_id: number;
  game_id: number;
  match_entry_id: number;
}

/** A row of `roomRule`, or of `godBeastRoom`. */
interface Room {
  gameid: number;
  roomrule: unknown;
  personnum?: number;
  player_count?: number;
}

/** Scenes that bring a returning player back into the game themselves. */
const RESUMING_SCENES = ['gamemain_bgbjg', 'gamemain_mjxxl'];
/** The value of `opt` in a request that changes the city in the player's profile. */
const CHANGE_CITY = 5;
/**
 * Delay before a request is repeated, in milliseconds. Without it, requests that fail at once would flood the server.
 */
const RETRY_DELAY = 1000;
/** How long the player can read why they have to leave, in milliseconds. */
const NOTICE_DURATION = 2600;

/**
 * Returns the player to where they were, or welcomes them in the hall. `isCurrent` tells whether their login is still
 * the latest one.
 */
export async function restoreScene(place: PlayerPlace, isCurrent: () => boolean): Promise<void> {
  const city = hub.httpHelper.ipData?.city;
  if (city) void hub.userManager.setUserBaseInfo?.({ opt: CHANGE_CITY, ip_address: city });

  if (place.play_type === PlayType.BATTLE_ROOM && place.desk_id > 0) return enterBattleRoom(place);
  if (place.room_id > 0) return enterCoinRoom(place);
  if (place.match_entry_id > 0) {
    globalData.sitDown(place.desk_id);
    return void hub.matchManager.matchReConnected(place);
  }
  if (place.play_type === PlayType.FRIENDS) return void hub.stateRoomManger.stateReConnected(place);

  // Some servers don't report a friend room that still waits for its players.
  if (!globalData.bfID) globalData.leaveDesk();

  const rooms = successOrNull(await fetchOwnRooms(isCurrent));
  // If the request is refused, it is unknown whether the player has a friend room of their own. Staying here is better
  // than opening the wrong place.
  if (!rooms || !isCurrent()) return;

  const [room] = rooms.room_list;
  const hasOwnRoom = room?.owner_id === globalData.myUid;
  if (hasOwnRoom) {
    hub.stateRoomManger.stateReConnected({ desk_id: room.bf_id });
    return;
  }

  // Not before, because the table of the player's own friend room needs its id while the requests above are running.
  globalData.leaveFriendRoom();

  const scene = hub.scenceManager.getCurScence();
  if (RESUMING_SCENES.includes(scene)) return;

  const isAtTable = scene.startsWith('game');
  if (isAtTable) {
    await resumeGame(scene, isCurrent);
    return;
  }

  // Each of these functions returns true if it takes the player somewhere else than to the hall.
  if (hub.fastEnterHelper.checkEnterBfGame()) return;
  if (hub.keptGames.returnToGame()) return;
  if (await hub.maipaiLogic.returnToGame()) return;

  if (isCurrent()) await welcomePlayer(isCurrent);
}

/**
 * Fetches the player's friend rooms. Without a response it is unknown whether there are any, so the request is repeated
 * unless the connection is lost or another login has started.
 */
async function fetchOwnRooms(isCurrent: () => boolean) {
  for (;;) {
    const rooms = await hub.stateRoomService.getStateRoomList({ page: 0, page_num: 10 });
    // Stop if the connection is lost. The next login calls `restoreScene` again.
    if (rooms || !isCurrent() || !globalData.netState) return rooms;
    await sleep(RETRY_DELAY);
  }
}

function enterBattleRoom({ desk_id }: PlayerPlace): void {
  globalData.chooseRoom({ isNormal: true, room_id: 1, user_num: 4, game_id: BATTLE_ROOM_GAME, rule: '' });
  enterTable(BATTLE_ROOM_GAME, desk_id);
}

/** Returns the player to their table in a coin room. */
function enterCoinRoom({ desk_id, room_id, play_type, game_id }: PlayerPlace): void {
  const isDivineBeastRoom = play_type === PlayType.DIVINE_BEASTS;
  const row = (isDivineBeastRoom && D.godBeastRoom[room_id]) || D.roomRule[room_id];
  const room = row as Room | undefined;
  const game = room?.gameid ?? game_id;

  globalData.chooseRoom({
    isNormal: false,
    room_id,
    game_id: game,
    // The two tables have different names for the number of players.
    user_num: room?.player_count ?? room?.personnum ?? 4,
    rule: room?.roomrule ?? '',
    play_type,
  });

  globalData.updateExchangeCode();
  enterTable(game, desk_id);
}

/** Opens the table of a game. If it is already shown, it only has to fetch its current state. */
function enterTable(gameId: number, deskId: number): void {
  globalData.sitDown(deskId);
  const isOpening = hub.deskManager.enter_game_scene(gameId);
  if (!isOpening) eventMananger.sendEvent(EventName.on_game_re_coonected);
}

/**
 * Called when the player's screen shows a table, but the server has no desk for them. Depending on what they were
 * doing, they stay there, search for players again, or leave the game.
 */
async function resumeGame(scene: string, isCurrent: () => boolean): Promise<void> {
  const { deskStateType, entergame, isguide, isInThirdGame, gameClient, matchID, bfStatus } = globalData;
  if (isguide || hub.scenceManager.isInOfflineGame()) return;
  if (matchID) return hub.matchManager.catchUpOnEnd();

  // The server reports only once that a friend room or the hand in the new players' story has ended. If the client
  // doesn't know it by now, the report was lost with the connection.
  const isStoryHand = hub.storyGuideHelper.isCanju;
  const isOpenFriendRoom = !!entergame?.bfID && bfStatus !== BfStatus.over;
  const isReportLost = isStoryHand || isOpenFriendRoom;

  // Stay at the table if the player is reading the result, or is still being taken to the first hand.
  const isReadingResult = deskStateType >= DeskState.over && !isReportLost;
  const isOnTheWay = deskStateType === DeskState.none && entergame?.isNormal;
  if (isReadingResult || isOnTheWay) return;

  const isSearching = deskStateType === DeskState.searching;
  if (!isSearching) {
    await leaveGame(scene, isCurrent);
    return;
  }

  // Search for players again. Puzzles do this themselves.
  if (!isInThirdGame) gameClient?.startGame?.();
}

/** Leaves a game that went on without the player and has ended. */
async function leaveGame(scene: string, isCurrent: () => boolean): Promise<void> {
  const scenes = hub.scenceManager;
  const { isInThirdGame: isThirdGame, entergame, bfStatus } = globalData;

  const wasWaitingForFriends = !!entergame?.bfID && bfStatus === BfStatus.waiting;
  if (wasWaitingForFriends && !isThirdGame) {
    void scenes.enter_hall(showClosedRoom, false);
    return;
  }

  hub.UiToast.showToast('游戏已结束', 2);
  if (isThirdGame && scene === MAKE_TEN) return showForm('c10ttlStart');

  // Don't wait for the toast itself: if another one replaces it, the player would stay at the dead table.
  await sleep(NOTICE_DURATION);
  // The player may have left on their own, or been seated again.
  if (!isCurrent() || scenes.getCurScence() !== scene) return;
  // The result of a friend room may have arrived. It opens once the table has shown all earlier moves.
  const hasRoomResult = !!globalData.entergame?.bfID && globalData.bfStatus === BfStatus.over;
  if (hasRoomResult) return;

  if (isThirdGame) void scenes.enter_thirdGame(MAKE_TEN);
  else if (!globalData.deskID) void scenes.enter_hall();
}

/** Called in the hall if the player's friend room was closed before its first hand. */
function showClosedRoom(): void {
  showForm('UiBfMain');
  hub.UiToast.showToast('该好友房已被解散');
}

/** Shows what is due when the player arrives in the hall: activities, guides and gifts. */
async function welcomePlayer(isCurrent: () => boolean): Promise<void> {
  const activities = await hub.activityManager.checkStaticActive(SCENE_TYPE.FREE_COINS);
  if (!isCurrent()) return;

  hub.activityManager.checkLoginActShow();

  // The link that opened the game can name the window that new players see first.
  const goto = env.miniGame && globalData.isFirstLogin && hub.miniGame.getLaunchOptionsSync().query.goto;
  if (goto) navTo(goto);
  else if (globalData.isMergeUser) void hub.userManager.queueOffer(prepareMergeNotice);
  else hub.activityManager.checkFreeHongbao(activities ?? [], () => void showGuide());
}

/** The windows that a new player's gift may cover: the hall, and those that welcome them, which wait meanwhile. */
const WINDOWS_BELOW_GIFT = ['UiHallMain', 'UiNewPlayerGift', 'UiHallGuideFour'];
const giftQueue = new OneAtATime();

/** Starts the new players' story or, for everybody else, queues the gift that is due. */
async function showGuide(): Promise<void> {
  const hasStory = onOffManager.getOnff('hall_cg');
  if (hasStory) {
    hub.storyGuideHelper.loginCheckGuide();
    if (hub.storyGuideHelper.canGuide) return;
  }

  const gift = onOffManager.getOnff('hall_third') ? () => hub.newgiftMgr.dueGift(2) : firstGifts;
  // Every login gets here, even while the gift from the previous one is still queued. `giftQueue` prevents a second one
  // from being queued.
  await giftQueue.run(() => hub.userManager.queueOffer(gift, WINDOWS_BELOW_GIFT));
}

/** Loads the notice that two accounts of the player were merged. Returns a function that shows it. */
async function prepareMergeNotice(): Promise<(() => void) | null> {
  // Every login queues the notice. If the player has reconnected while it was open, they have claimed the gift by now.
  if (!globalData.isMergeUser) return null;

  const form = await hub.uiManager.getUiFrmPromise('uiMergeNotice');
  return form && (() => form.show());
}
