import type { KeyBox, Medal, Notice, StarBox, TownCard } from '../../../core/wire/hall/town.ts';
import { TownAction } from '../rules/kinds.ts';
import type { FriendEntry } from './friends.ts';

/** What `redPointRecord` tells of. */
export const Seen = { PETS: 0, MEDALS: 1, SHOP: 2 } as const;

/** What the screens of the town share. It belongs to an account. */
export class TownCache {
  /** By page. */
  myFriendList: FriendEntry[][] = [[], [], []];
  /** In whose town the hall expects a raid and an attack; 0 once it has answered to the first bomb or the shot. */
  announced = { [TownAction.RAID]: 0, [TownAction.ATTACK]: 0 };
  /** The building of the last shot. */
  firedAt = 0;
  /** Newest first; asked for once. */
  noticeLst: Notice[] = [];
  isReqNotice = false;
  medalLst: Medal[] = [];
  /** Of the medal that is shown. */
  cardLst: TownCard[] = [];
  townBoxLst: StarBox[] = [];
  paiBoxLst: KeyBox[] = [];
  /** The player's card stars. */
  boxStar = 0;
  /** From when on the wait of each star box counts, in seconds. */
  recvShopTime = [0, 0, 0];
  /** 1 for each of `Seen` that the player has opened since the start. */
  redPointRecord = [0, 0, 0];
  /** The daily tasks have sent the player to the key boxes. */
  paiheGuide = false;
}
