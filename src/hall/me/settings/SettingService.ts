import { successOrShowRefusal } from '../../../core/tools/replies.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import { clock } from '../../../engine/clock.ts';
import { hub } from '../../../hub.ts';
import { request } from '../../../net/request.ts';
import { addNewest, addOlder, emptyRecordSet, type RecordSet } from './recordSets.ts';

declare module '../../../hub.ts' {
  interface Hub {
    settingService: SettingService;
  }
}

const WEEK_SECONDS = 604_800;

export const RecordType = { LOGINS: 1, ITEMS: 2, PAYMENTS: 3, DIAMONDS: 5 } as const;

/** Loads what the server has recorded about the player: logins, items, payments and diamonds. */
export class SettingService {
  private readonly records = new Map<number, RecordSet>();

  clearRecords(type: number): void {
    this.records.set(type, emptyRecordSet());
  }

  getRecords(type: number): RecordSet {
    if (!this.records.has(type)) this.clearRecords(type);
    return this.records.get(type)!;
  }

  /** Loads the newest records of a type. Returns null if the request failed. */
  async getUserPrivacyRecordBrief(type: number, count: number): Promise<RecordSet | null> {
    const recordSet = this.getRecords(type);
    const now = nowSeconds();
    // Each record begins with its time, and the newest record comes first.
    const newestTime = recordSet.values[0]?.[0];
    const startTime = newestTime ?? now - WEEK_SECONDS;
    const reply = await fetchRecords(type, startTime, now, count);
    if (!reply) return null;

    addNewest(recordSet, reply);

    return recordSet;
  }

  /** Loads records that are older than the loaded ones. Returns null if none are loaded yet or the request failed. */
  async getUserPrivacyRecordDetails(type: number, count: number): Promise<RecordSet | null> {
    const recordSet = this.getRecords(type);
    if (!recordSet.values.length) return null;
    const addedCount = await this.fetchOlder(recordSet, type, count);
    return addedCount === null ? null : recordSet;
  }

  /** Like `getUserPrivacyRecordDetails`, but returns null if no older records arrived. */
  async getMoreDetails(type: number, count: number): Promise<RecordSet | null> {
    const recordSet = this.getRecords(type);
    if (!recordSet.values.length) {
      hub.UiToast.showToast('暂无更多');
      return null;
    }

    const addedCount = await this.fetchOlder(recordSet, type, count);
    return addedCount ? recordSet : null;
  }

  /** Returns how many records were added, or null if the request failed. */
  private async fetchOlder(recordSet: RecordSet, type: number, count: number): Promise<number | null> {
    const [oldestTime] = recordSet.values.at(-1)!;
    const reply = await fetchRecords(type, nowSeconds() - WEEK_SECONDS, oldestTime, count);
    return reply && addOlder(recordSet, reply);
  }
}

/** Current time of the device, in seconds. */
const nowSeconds = (): number => Math.floor(clock.now() / 1000);

const fetchRecords = async (type: number, begin_time: number, end_time: number, count: number) =>
  successOrShowRefusal(await request(Hall.getPrivacyRecords, { type, begin_time, end_time, count }));
