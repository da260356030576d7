import { clock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { storage } from '../../engine/storage.ts';

const KEY = 'UNSENT_REPORTS';
const BATCH = 50;
/** Maximum number of reports that are kept. If the player is offline for long, further reports are dropped. */
const LIMIT = 500;
const COLLECT = 3_000;
const RETRY = 30_000;

/** Sends reports in batches. Reports that can't be sent are kept, even after a restart, and sent again later. */
export class Outbox {
  private readonly waiting = stored();
  private isBusy = false;

  constructor(private readonly send: (batch: object[]) => Promise<boolean>) {
    if (this.waiting.length) this.flushAfter(COLLECT);
  }

  add(report: object): void {
    if (this.waiting.length < LIMIT) this.waiting.push(report);
    this.flushAfter(COLLECT);
  }

  private flushAfter(ms: number): void {
    if (this.isBusy) return;
    this.isBusy = true;
    clock.after(ms, () => void this.flush());
  }

  private async flush(): Promise<void> {
    const batch = this.waiting.slice(0, BATCH);
    storage.set(KEY, JSON.stringify(this.waiting));
    const sent = await this.send(batch);
    if (sent) this.waiting.splice(0, batch.length);
    this.isBusy = false;
    if (this.waiting.length) this.flushAfter(sent ? COLLECT : RETRY);
    else storage.remove(KEY);
  }
}

function stored(): object[] {
  try {
    const reports = JSON.parse(storage.get(KEY) ?? '[]');
    return Array.isArray(reports) ? reports : [];
  } catch (error) {
    log.warn(KEY, error);
    return [];
  }
}
