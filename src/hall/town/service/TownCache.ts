import type { KeyBox, Medal, Notice, StarBox, TownCard } from '../../../core/wire/hall/town.ts';
import { TownAction } from '../rules/kinds.ts';
import type { FriendEntry } from './friends.ts';

/** Indexes of `redPointRecord`. */
export const RedPointIndex = { PETS: 0, MEDALS: 1, SHOP: 2 } as const;

/** Data shared by the town's screens. It belongs to one account. */
export class TownCache {
  /** Players whose towns can be entered, with one list for each `FriendPage`. */
  myFriendList: FriendEntry[][] = [[], [], []];
  /**
   * User IDs of the players whose towns the server expects to be raided and attacked next. Set to 0 after the response
   * to the first bomb or to the missile.
   */
  announcedTargets = { [TownAction.RAID]: 0, [TownAction.ATTACK]: 0 };
  /** The building at which the player fired the last missile. */
  targetBuildingId = 0;
  /**
   * The notices about other players' actions in the town, newest first. They are fetched only once after each login.
   */
  noticeLst: Notice[] = [];
  isReqNotice = false;
  medalLst: Medal[] = [];
  /** Cards that belong to the medal (the set of cards) that is shown. */
  cardLst: TownCard[] = [];
  townBoxLst: StarBox[] = [];
  paiBoxLst: KeyBox[] = [];
  /** The player's card stars. */
  boxStar = 0;
  /** Server time from which the waiting time of each star box (a box of cards) counts, in seconds. */
  recvShopTime = [0, 0, 0];
  /** 1 for each entry of `RedPointIndex` that the player has opened since the client started. */
  redPointRecord = [0, 0, 0];
  /** Whether the daily tasks have sent the player to the boxes that are opened with keys. */
  paiheGuide = false;
}
