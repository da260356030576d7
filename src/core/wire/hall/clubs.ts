import type { DefaultsOf } from '../defaultFields.ts';
import { defineMessages, push, request } from '../defineMessages.ts';
import type { Prop } from '../Prop.ts';

const CARD: DefaultsOf<Club> = { type: 0, begin_time: 0, end_time: 0 };

export const clubMessages = defineMessages({
  /** Redeems a code that a streamer gives to their viewers. */
  redeemStreamerCode: request(119005, { exchange_code: 'text(40)' }).returns<{ reward: Prop[] }>({ reward: [] }),
  /** Fetches the clubs of streamers' fans, and the player's relation to each. */
  getClubs: request(149001).returns<{ fanclub_list: Club[] }>({ fanclub_list: [CARD] }),
  getClubDetail: request(149002, { id: 'int' }).returns<{ info: { user_num: number; logs: Trend[] } }>({
    info: { user_num: 0, logs: [{ is_help: 0, help_num: 0 }] },
  }),
  /**
   * Fetches the club whose card each player has equipped, and when the card expires, in seconds (-1 if never). Both
   * lists are in the order of the requested players; the entry is 0 for a player without a card.
   */
  getClubCards: request(149003, { user_id: 'int[]', game_id: 'int?', desk_id: 'int?' }).returns<{
    id: number[];
    end_time: number[];
  }>({ id: [], end_time: [] }),
  /** Shares a streamer's hand with their club; `data` is JSON. */
  shareWithClub: request(149004, { data: 'text(5000)', game_id: 'int' }),
  leaveClub: request(149006, { id: 'int' }),
  /**
   * Equips the club's card, or takes it off if it is already equipped. The reply contains the club whose card is
   * equipped now; 0 if there is none.
   */
  toggleClubCard: request(149007, { id: 'int' }).returns<{ id: number }>({ id: 0 }),
  /** Likes a post in a club (1), or takes the like back (2). */
  likeClubPost: request(149008, { id: 'int', log_id: 'int', opt: 'int' }).returns<{
    is_help: number;
    help_num: number;
  }>({ is_help: 0, help_num: 0 }),

  clubCardChanged: push<Club>(49009, CARD),
});

/** The player's relation to a club. */
export interface Club {
  id: number;
  /** 1 if the player leads the club. */
  type: number;
  /** Start and end of the player's card, in seconds. If the end is -1, the card never expires. */
  begin_time: number;
  end_time: number;
}

/** A post in a club: a hand that the streamer has shared. */
export interface Trend {
  log_id: number;
  /** The shared hand, a `SharedWin` as JSON. */
  data: string;
  /** Id of the row in the table `message` with the title of the post. */
  title_id: number;
  /** When the post was created, in seconds. */
  create_time: number;
  help_num: number;
  /** 1 if the player has liked the post. */
  is_help: number;
}
