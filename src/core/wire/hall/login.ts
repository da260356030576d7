import type { DefaultsOf } from '../defaultFields.ts';
import { defineMessages, push, request } from '../defineMessages.ts';

/** Default values for the player's A/B test groups. A group without a start time has always been active. */
const GROUPS: DefaultsOf<TestGroup[]> = [{ char_group_id: 0, start_time: 0, end_time: 0 }];

export const loginMessages = defineMessages({
  /**
   * Signs the player in on this connection. The fields that say at which table the player is are 0 if the player is in
   * the hall. Times are in seconds.
   */
  logIn: request(100001, { apk_id: 'int?', ver: 'int?', acctype: 'text?', ipv4: 'text?' }).returns<{
    server_time: number;
    client_id: number;
    /**
     * 1 if the player's identity has been verified. Then `id` and `name` contain the number of their identity card and
     * the name on it.
     */
    is_real: number;
    id: string;
    name: string;
    register_time: number;
    desk_id: number;
    play_type: number;
    room_id: number;
    game_id: number;
    match_entry_id: number;
  }>({
    client_id: 0,
    is_real: 0,
    register_time: 0,
    desk_id: 0,
    play_type: 0,
    room_id: 0,
    game_id: 0,
    match_entry_id: 0,
  }),
  /** Fetches the rest of what the client needs after `logIn`. */
  completeLogin: request(100002).returns<{ char_id: number; group_list: TestGroup[]; is_first_login: number }>({
    char_id: 0,
    is_first_login: 0,
    group_list: GROUPS,
  }),
  /** The player's session on this connection has ended: 1 because of a login elsewhere, 2 because they are banned. */
  sessionEnded: push<{ client_id: number; reason: number }>(4, { client_id: 0, reason: 0 }),
  testGroupsChanged: push<{ char_id: number; group_list: TestGroup[] }>(17278, { char_id: 0, group_list: GROUPS }),
  keepAlive: request(6, { hbTime: 'int' }).returns<{ serverTime: number }>(),
});

/** A test group of the player and its period, in seconds. The position in the list determines the kind of group. */
export interface TestGroup {
  char_group_id: number;
  start_time: number;
  end_time: number;
}
