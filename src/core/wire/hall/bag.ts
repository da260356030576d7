import type { BagItem, DressItem } from '../../../services/player/bag.ts';
import { describe, type RequestsOf } from '../fieldKinds.ts';

export const requests = describe({
  105002: { all_flag: 'int' },
  105003: {},
  105004: { equip_id: 'int', equip_type: 'int' },
  105005: {},
  /** Uses items. Some want to know where they are used, or a phone number and the code that it got. */
  105006: {
    prop_info: [{ prop_id: 'int', prop_num: 'int(1000000)' }],
    schema_type: 'int?',
    room_id: 'int?',
    tel: 'text(20)?',
    /** Of finalists a record with all that they have written. */
    ver_code: 'text(1000)?',
  },
  /** The player has looked at bag entries (type 1), or at a dress (2). */
  105007: { type: 'int', prop_id: 'int?', prop_ids: 'int[]?' },
  105009: { prop_info: [{ prop_id: 'int', prop_num: 'int(1000000)' }], window_flag: 'int' },
  105011: {},
  105012: { game_id: 'int', voice_id: 'int' },
  105013: { dress_id: 'int' },
  105014: { num: 'int(100)', dress_id: 'int' },
  107024: { title_id: 'int' },
  117029: { title_id: 'int' },
});

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    105002: { data: DressItem[] };
    105003: { data: BagItem[] };
    /** By game id. */
    105011: { owned_voice: Record<number, number[]>; used_voice: Record<number, number> };
    107024: { all_title_id: number[]; new_title_id: number[] };
  }
}
