import { clock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { storage } from '../../engine/storage.ts';

const KEY = 'UNSENT_REPORTS';
const BATCH_SIZE = 50;
/** Maximum number of reports that are kept. If the player is offline for long, further reports are dropped. */
const LIMIT = 500;
const SEND_DELAY = 3_000;
const RETRY_DELAY = 30_000;

/** Sends reports in batches. Reports that can't be sent are kept, even after a restart, and sent again later. */
export class Outbox {
  private readonly unsent = loadUnsent();
  private isBusy = false;

  constructor(private readonly send: (batch: object[]) => Promise<boolean>) {
    if (this.unsent.length) this.flushAfter(SEND_DELAY);
  }

  add(report: object): void {
    if (this.unsent.length < LIMIT) this.unsent.push(report);
    this.flushAfter(SEND_DELAY);
  }

  private flushAfter(ms: number): void {
    if (this.isBusy) return;
    this.isBusy = true;
    clock.after(ms, () => void this.flush());
  }

  private async flush(): Promise<void> {
    const batch = this.unsent.slice(0, BATCH_SIZE);
    storage.set(KEY, JSON.stringify(this.unsent));
    const sent = await this.send(batch);
    if (sent) this.unsent.splice(0, batch.length);
    this.isBusy = false;
    if (this.unsent.length) this.flushAfter(sent ? SEND_DELAY : RETRY_DELAY);
    else storage.remove(KEY);
  }
}

function loadUnsent(): object[] {
  try {
    const reports = JSON.parse(storage.get(KEY) ?? '[]');
    return Array.isArray(reports) ? reports : [];
  } catch (error) {
    log.warn(KEY, error);
    return [];
  }
}
