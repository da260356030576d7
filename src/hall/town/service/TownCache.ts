import type { KeyBox, Medal, Notice, StarBox, TownCard } from '../../../core/wire/hall/town.ts';
import type { FriendEntry } from './friends.ts';

/** What the screens of the town share. It belongs to an account. */
export class TownCache {
  /** By page. */
  myFriendList: FriendEntry[][] = [[], [], []];
  /** In whose town the hall expects a raid (1) and an attack (2); 0 once it has answered to the first bomb or the shot. */
  announced = { 1: 0, 2: 0 };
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
  /** 1 once the player has opened pets, medals and the card shop since the start. */
  redPointRecord = [0, 0, 0];
  /** The daily tasks have sent the player to the key boxes. */
  paiheGuide = false;
}
