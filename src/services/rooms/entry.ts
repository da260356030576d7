import { type Currency, SECOND_CURRENCY } from '../../core/config/currencies.ts';
import { D } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { OnOffType } from '../../core/config/OnOffType.ts';
import { GameScence } from '../../core/constants/GameScence.ts';
import { PlayType } from '../../core/constants/PlayType.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { RoomToEnter } from '../../core/state/tableRecords.ts';
import { showNotOpenYet } from '../../core/tools/showNotOpenYet.ts';
import { ActivityAction } from '../../core/wire/hall/activities.ts';
import { app } from '../../engine/app.ts';
import { hub } from '../../hub.ts';
import { showQuestion } from '../../net/questions.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { waitForOffer } from '../activity/waitForOffer.ts';
import { me } from '../player/me.ts';
import { showRefillReward } from './DoubleCardHelper.ts';
import { balanceIn, currencyOf, type RoomRow, roomRow, roomToEnter } from './roomRows.ts';

/** Enters the coin room. If the player's balance is too low, offers them the missing currency instead. */
export async function checkAndEnterGameByRoomId(room: number): Promise<void> {
  const row = findRoom(room);
  if (!row) return;

  const refill = await claimRefill(room);

  const isBalanceLow = () => balanceIn(room) < row.mincoins;
  if (isBalanceLow()) await refreshBalance();

  if (isBalanceLow()) {
    showRefillReward(refill);
    await offerCurrency(row);
    return;
  }

  // The table replaces all windows of the hall, so the refill is shown at the table.
  const isTableOpening = enterRoom(row);
  if (isTableOpening) afterSceneChange(() => showRefillReward(refill));
  else showRefillReward(refill);
}

function afterSceneChange(action: () => void): void {
  const stopListening = app.sceneChanged.on(() => {
    stopListening();
    action();
  });
}

/**
 * If the player's balance is low and they own a refill item, tops up the balance with it and shows the result. Returns
 * whether the balance was topped up.
 */
export async function useRefill(room: number): Promise<boolean> {
  const refill = await claimRefill(room);
  showRefillReward(refill);
  return !!refill?.reward?.length;
}

const claimRefill = (room: number) => hub.doubleCardHelper.getInfiniteReward(roomRow(room)?.ruletype ?? 0);

/** Updates balance and bag, so that players aren't asked to buy what they already have. */
export const refreshBalance = () =>
  waitForOffer(Promise.all([hub.userManager.getMyHallUserInfo(0), hub.userBagManager.getUserBag(0)]));

/** Returns the configuration of the coin room. If there is none, the player sees a message. */
export function findRoom(room: number): RoomRow | undefined {
  const row = roomRow(room);
  if (!row) hub.UiToast.showToast('该场次暂未开放');
  return row;
}

/** Enters the coin room without checking the player's balance. Returns whether its table is opening. */
export function enterRoom(row: RoomRow, overrides: Partial<RoomToEnter> = {}): boolean {
  globalData.chooseRoom({ ...roomToEnter(row), ...overrides });
  void hub.activityService.reportActionDone(0, ActivityAction.MOVE);
  const isTableOpening = enter_game_scene(row.gameid);
  if (!isTableOpening && !isTableShown(row.gameid)) showNotOpenYet();
  return isTableOpening;
}

/** Offers the currency that the player lacks for the room: through an activity if there is one, or else in a shop. */
async function offerCurrency({ mincoins, roomlve, roomid, ruletype }: RoomRow): Promise<void> {
  const currency = currencyOf(roomid);
  const pendingOffer = hub.activityManager.checkActiveShow(SCENE_TYPE.TOO_POOR_FOR_ROOM, {
    enter_limit: String(mincoins),
    hall: '1',
    prop_id: String(currency.item),
    prop_num: String(mincoins - balanceIn(roomid)),
    room_lv: String(roomlve),
    room_id: String(roomid),
    ruletype: String(ruletype || 0),
    current_room_level: String(roomlve || 0),
  });
  const isOfferShown = await waitForOffer(pendingOffer);
  if (isOfferShown) return;

  if (hasOwnShop(currency)) {
    globalData.store({ selectedLevel: roomlve - 1 });
    showForm('uiSecondary_new', globalData.selectedLevel);
  } else {
    offerShop(currency);
  }
}

/** Whether the selected game has a window of its own that sells this currency. */
export const hasOwnShop = (currency: Pick<Currency, 'item'>): boolean =>
  currency === SECOND_CURRENCY &&
  onOffManager.getOnff(OnOffType.exchange_suibei) &&
  !!D.suibeishop[globalData.selectedGameID];

/** Shows a message to a player who leaves the table because their balance fits none of the rooms. */
export const showNoRoomMessage = () => hub.UiToast.showToast('没有合适的场次可进入');

/** Asks whether the player wants to buy the currency they lack. */
export function offerShop(
  { name, shopPage, item }: Pick<Currency, 'name' | 'shopPage' | 'item'>,
  onCancel?: () => void,
): void {
  const openShop = () => showForm('uiShoppingMallEx', shopPage, item);
  showQuestion({ message: `您的${name}不足,请前往商城购买`, ok: '确定', cancel: '取消' }, openShop, onCancel);
}

/**
 * Opens the table of the room in `entergame`. Returns false if the game isn't available or its table is already shown.
 * The scripted tutorial needs no room.
 */
export function enter_game_scene(gameId: number, isTutorial = false): boolean {
  if (isTutorial) {
    // This clears the data of the previous table.
    prepareTable(globalData.entergame ?? {});
    globalData.store({ isguide: true });
    void hub.scenceManager.enter_game(gameId);
    return true;
  }

  const room = globalData.entergame;
  if (!room || !globalData.getMjconfig(gameId)) return false;

  prepareTable(room);
  if (isTableShown(gameId)) return false;

  void hub.scenceManager.enter_game(gameId);

  return true;
}

/**
 * Resets the data of the current table for the room to enter. The player is alone at the table until the server assigns
 * the seats.
 */
export function prepareTable(room: RoomToEnter): void {
  globalData.prepareDesk(room, { head: me().head, score: balanceIn(room.room_id ?? 0) });
}

/**
 * Whether the open table belongs to this game and can be used for the room in `entergame`. A player who reconnects may
 * come from another kind of room, whose table handles messages differently.
 */
export function isTableShown(gameId: number): boolean {
  const { tableRoom, entergame } = globalData;
  const isOtherKind = !!tableRoom && !!entergame && kindOfRoom(tableRoom) !== kindOfRoom(entergame);
  return !isOtherKind && hub.scenceManager.getCurScence() === GameScence[gameId];
}

function kindOfRoom({ replayInfo, play_type, matchID, bfID }: RoomToEnter): string {
  if (replayInfo) return 'replay';
  if (play_type === PlayType.WATCHING) return 'watched table';
  if (matchID) return 'tournament';
  return bfID ? 'friend room' : 'coin room';
}
