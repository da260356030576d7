import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { watchable, watchignore } from '../../core/records/watchable.ts';
import type { User } from '../../core/wire/hall/users.ts';
import { registerClass } from '../../engine/registry.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    on_user_change: [change: UserChange];
  }
}

/** Describes a change of one field of a player's record. */
export type UserChange = {
  [Field in keyof UserData]: { uid: number; prop: Field; oldValue: UserData[Field]; newValue: UserData[Field] };
}[keyof UserData];

/**
 * The data of one player. `User` explains most of the fields. Their changes send `on_user_change`. The server's
 * responses may contain more fields, which are also copied into the record, but their changes send no event.
 */
@registerClass('UserData')
@watchable
export class UserData implements User {
  @watchignore readonly uid: number;
  name = '';
  head = '';
  sex = 1;
  gold_bean = 0;
  holy_bean = 0;
  quenti_score = 0;
  my_name = '';
  my_id = '';
  cur_role_id = 0;
  bind_code = '';
  third_head = '';
  telephone = '';
  ip_address = '';
  /** Whether the player shares their location. */
  open_location = 0;
  account_level = 1;
  account_exp = 0;
  vip_level = 0;
  vip_exp = 0;
  city_grade = 0;
  user_star = 0;
  /** How many more times the player can double the score for free today. */
  double_num = 0;
  double_num2: object = {};
  all_ju = 0;
  charm = 0;
  is_anchor = 0;
  a_star = 0;
  assistant_id = 0;
  a_id = 0;
  master = 0;
  assistant_status_4 = 0;

  head_frame = 2_000_001;
  chat_pop = 0;
  eff_hall = 800_000;
  eff_paizhuo = 0;
  eff_paibei = 0;
  eff_hupai = 0;
  eff_chupai = 0;
  eff_daopai = 0;
  eff_special_opt = 0;
  eff_join_desk = 0;
  eff_reborn = 0;
  eff_gocard = 3_000_001;
  eff_hand = 4_000_001;
  eff_ten_room = 5_000_001;
  voice_pack = 0;
  voice_pack_v2: Record<number, number> = {};
  title: number | undefined = undefined;

  /** The IDs of the titles that the player owns, and of those not viewed yet. */
  haveTitles: number[] = [];
  newTitles: number[] = [];
  char_id: number | undefined = undefined;
  group_id: number | undefined = undefined;

  constructor(uid: number) {
    this.uid = uid;
  }

  __dataChanged__(prop: string, oldValue: unknown, newValue: unknown): void {
    eventMananger.sendEvent(EventName.on_user_change, { uid: this.uid, prop, oldValue, newValue } as UserChange);
  }
}

/** Fields of a response that aren't copied: those that don't describe the player, and the ID, which never changes. */
const EXCLUDED_FIELDS = ['ret', 'err_id', 'uid'];

/** Copies the player's data from a response into the record. */
export function copyToRecord(record: UserData, reply: Partial<User>): void {
  for (const [field, value] of Object.entries(reply)) {
    const isMethod = field in record && !Object.hasOwn(record, field);
    const isCopied = !isMethod && !EXCLUDED_FIELDS.includes(field);
    if (isCopied) Reflect.set(record, field, value);
  }
}
