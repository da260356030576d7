import type { KeyBox, Medal, Notice, StarBox, TownCard } from '../../../core/wire/hall/town.ts';
import { TownAction } from '../rules/kinds.ts';
import type { FriendEntry } from './friends.ts';

/** Indexes of `redPointRecord`. */
export const RedPointIndex = { PETS: 0, MEDALS: 1, SHOP: 2 } as const;

/** Data shared by the town's screens. It is cleared when the player switches accounts. */
export class TownCache {
  /** Players whose towns can be entered, with one list for each `FriendPage`. */
  myFriendList: FriendEntry[][] = [[], [], []];
  /**
   * The players whose towns this player has announced to raid and to attack, as user IDs. An ID is reset to 0 once the
   * server has responded to the first bomb of the raid, or to the missile of the attack.
   */
  announcedTargets = { [TownAction.RAID]: 0, [TownAction.ATTACK]: 0 };
  /** ID of the building at which the player fired the last missile. */
  targetBuildingId = 0;
  /**
   * The notices about other players' actions in the town, newest first. They are fetched after each login; later ones
   * arrive in push messages.
   */
  noticeLst: Notice[] = [];
  isReqNotice = false;
  medalLst: Medal[] = [];
  /** Cards that belong to the medal (the set of cards) that is shown. */
  cardLst: TownCard[] = [];
  townBoxLst: StarBox[] = [];
  paiBoxLst: KeyBox[] = [];
  /** The player's card stars, a currency that they get for spare cards and pay for some boxes. */
  boxStar = 0;
  /**
   * Boxes that cost card stars can't be opened again for a while. This is when each box's `remain_time` was last set,
   * in seconds of server time.
   */
  recvShopTime = [0, 0, 0];
  /** 1 for each entry of `RedPointIndex` that the player has opened since the client started. */
  redPointRecord = [0, 0, 0];
  /** Whether the daily tasks have sent the player to the boxes that are opened with keys. */
  paiheGuide = false;
}
