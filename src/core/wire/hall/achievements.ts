import { describe, type RequestsOf } from '../fieldKinds.ts';

export const requests = describe({
  107002: { target_user_id: 'int', achieve_ver: 'int' },
  /** Claims what an achievement brings, or an achievement level. */
  107005: { task_id: 'int', achieve_ver: 'int' },
  107023: { id: 'int' },
});

export interface Claimable {
  id: number;
  status: number;
}

export interface Achievement extends Claimable {
  progress: number;
}

/** What is 0 may be left out. */
type Told<Entry extends Claimable> = Pick<Entry, 'id'> & Partial<Entry>;

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    /** Of each series the stage at which the player is. */
    107002: { achieve_list?: Told<Achievement>[]; achieve_lv?: Told<Claimable>[]; achieve_point?: number };
    /** The stage that comes next in the series. */
    107005: { task_info: Told<Achievement>; achieve_point?: number };
    107023: { id: number; status: number };
  }
}
