import { clock, type Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { storage } from '../../engine/storage.ts';

const STORAGE_KEY = 'UNSENT_REPORTS';
const BATCH_SIZE = 50;
/** Maximum number of reports that are kept. If the player is offline for long, further reports are dropped. */
const MAX_REPORTS = 500;
const SEND_DELAY = 3_000;
const RETRY_DELAY = 30_000;

/** Sends reports in batches. Reports that can't be sent are kept, even after a restart, and sent again later. */
export class Outbox {
  private readonly unsent = loadUnsent();
  /** True from when a batch is scheduled until it has been sent or sending it has failed. */
  private isSendingPending = false;
  /** Cancels the scheduled batch. Null if none is scheduled, or if it is being sent. */
  private cancelBatch: Stop | null = null;
  private hasFailed = false;

  /** `send` returns whether it has succeeded. With `isLeaving`, the player may close the game before that. */
  constructor(private readonly send: (batch: object[], isLeaving: boolean) => Promise<boolean>) {
    if (this.unsent.length) this.scheduleBatch(SEND_DELAY);
  }

  add(report: object): void {
    if (this.unsent.length < MAX_REPORTS) this.unsent.push(report);
    this.scheduleBatch(SEND_DELAY);
  }

  /**
   * Sends the waiting reports at once, because the player may be about to close the game. If that is unlikely to
   * succeed, they are stored for the next start instead.
   */
  flush(): void {
    if (this.cancelBatch && !this.hasFailed) {
      this.cancelBatch();
      void this.sendBatch(true);
    } else {
      this.store();
    }
  }

  private scheduleBatch(delay: number): void {
    if (this.isSendingPending) return;
    this.isSendingPending = true;
    this.cancelBatch = clock.after(delay, () => void this.sendBatch());
  }

  /** Sends the oldest reports, and schedules the next batch if there are more. */
  private async sendBatch(isLeaving = false): Promise<void> {
    this.cancelBatch = null;
    const batch = this.unsent.slice(0, BATCH_SIZE);
    const isSent = await this.send(batch, isLeaving);
    if (isSent) this.unsent.splice(0, batch.length);
    this.hasFailed = !isSent;
    this.isSendingPending = false;

    this.store();
    if (this.unsent.length) this.scheduleBatch(isSent ? SEND_DELAY : RETRY_DELAY);
  }

  private store(): void {
    if (this.unsent.length) storage.set(STORAGE_KEY, JSON.stringify(this.unsent));
    else storage.remove(STORAGE_KEY);
  }
}

/** Returns the reports that couldn't be sent before the client was last closed. */
function loadUnsent(): object[] {
  try {
    const reports = JSON.parse(storage.get(STORAGE_KEY) ?? '[]');
    return Array.isArray(reports) ? reports : [];
  } catch (error) {
    log.warn(STORAGE_KEY, error);
    return [];
  }
}
