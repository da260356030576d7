import { clock } from '../../../engine/clock.ts';
import { hub } from '../../../hub.ts';
import { request } from '../../../net/request.ts';
import { errorFreeOrShowError } from '../../../services/shared/replies.ts';
import { addNewest, addOlder, emptySet, type RecordSet } from './recordSets.ts';

declare module '../../../hub.ts' {
  interface Hub {
    settingService: SettingService;
  }
}

const WEEK = 604_800;

export const RecordType = { LOGINS: 1, ITEMS: 2, PAYMENTS: 3, DIAMONDS: 5 } as const;

/** Loads what the server has recorded about the player: logins, items, payments and diamonds. */
export class SettingService {
  private readonly records = new Map<number, RecordSet>();

  clearRecords(type: number): void {
    this.records.set(type, emptySet());
  }

  getRecords(type: number): RecordSet {
    if (!this.records.has(type)) this.clearRecords(type);
    return this.records.get(type)!;
  }

  /** Loads the newest rows. Returns null if the request failed. */
  async getUserPrivacyRecordBrief(type: number, count: number): Promise<RecordSet | null> {
    const set = this.getRecords(type);
    const now = seconds();
    const reply = await fetchRecords(type, set.values[0]?.[0] ?? now - WEEK, now, count);
    if (!reply) return null;
    addNewest(set, reply);
    return set;
  }

  /** Loads older rows. Returns null if there are none yet to continue from. */
  async getUserPrivacyRecordDetails(type: number, count: number): Promise<RecordSet | null> {
    const set = this.getRecords(type);
    if (!set.values.length) return null;
    await this.fetchOlder(set, type, count);
    return set;
  }

  /** Also loads older rows, but returns null if none arrived. */
  async getMoreDetails(type: number, count: number): Promise<RecordSet | null> {
    const set = this.getRecords(type);
    if (!set.values.length) {
      hub.UiToast.showToast('暂无更多');
      return null;
    }
    return (await this.fetchOlder(set, type, count)) ? set : null;
  }

  private async fetchOlder(set: RecordSet, type: number, count: number): Promise<number> {
    const reply = await fetchRecords(type, seconds() - WEEK, set.values.at(-1)![0], count);
    return reply ? addOlder(set, reply) : 0;
  }
}

/** Current time of the device, in seconds. */
const seconds = (): number => Math.floor(clock.now() / 1000);

const fetchRecords = async (type: number, begin_time: number, end_time: number, count: number) =>
  errorFreeOrShowError(await request(117045, { type, begin_time, end_time, count }));
