import { zeroDefaults } from '../defaultFields.ts';
import { defineRequests, type RequestsOf } from '../fieldKinds.ts';

export const requests = defineRequests({
  100001: { apk_id: 'int?', ver: 'int?', acctype: 'text?', ipv4: 'text?' },
  100002: null,
});

/** The player's A/B test groups. A group without a start time has always been active. */
const GROUPS = [zeroDefaults('char_group_id start_time end_time')];

export const leftOut = {
  4: zeroDefaults('client_id reason'),
  100001: zeroDefaults('client_id is_real register_time desk_id play_type room_id game_id match_entry_id'),
  100002: { ...zeroDefaults('char_id is_first_login'), group_list: GROUPS },
  17278: { char_id: 0, group_list: GROUPS },
};

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    /** The fields that say where the player is are 0 if the player is in the hall. Times are in seconds. */
    100001: {
      server_time: number;
      client_id: number;
      /** 1 for a verified identity, whose data follows. */
      is_real: number;
      id: string;
      name: string;
      register_time: number;
      desk_id: number;
      play_type: number;
      room_id: number;
      game_id: number;
      match_entry_id: number;
    };
    100002: { char_id: number; group_list: object[]; is_first_login: number };
  }
}
