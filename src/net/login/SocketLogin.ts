import { AppConfig } from '../../core/config/AppConfig.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { Stop } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { hallMessage } from '../hall/hallBase.ts';
import { msgAutoCode } from '../hall/msgAutoCode.ts';
import type { Entry, Welcome } from './hallEntry.ts';

interface Outcome {
  onInside(entry: Entry, welcome: Welcome): void;
  onRefused(errorId: number | undefined): void;
}

/** Argument of `on_net_disconnect`: nobody asked for it. */
const LOST = 1;
/** Seconds for each step, longer after each login without an answer: on a slow line it never comes sooner. */
const PATIENCE = [5, 10, 20];

/** The two steps of a login on the socket. What an earlier login still hears is out of date. */
export class SocketLogin {
  /** Of the last login; also tells which client this is to the hall. */
  entry: Entry | null = null;
  private turn = 0;
  /** So many logins in a row got no answer. */
  private unanswered = 0;
  private deaf: Stop = () => {};

  /** Gives up the login that is under way. */
  end(): void {
    this.turn++;
    this.deaf();
  }

  /** Whether the login that counts now still does. */
  follow(): () => boolean {
    const { turn } = this;
    return () => turn === this.turn;
  }

  /** Connects anew and signs in. A line that is cut between the steps costs a second connection, not a question. */
  start(acctype: string, outcome: Outcome, mayBeCut = true): void {
    this.end();
    const isCurrent = this.follow();
    this.deaf = eventMananger.AddListener(EventName.on_net_disconnect, (reason: number) => {
      if (reason !== LOST) return;
      if (mayBeCut) this.start(acctype, outcome, false);
      else this.refuse(outcome);
    });
    const seconds = PATIENCE[this.unanswered] ?? PATIENCE.at(-1)!;
    const step = (id: number, fields: object, done: (reply: any) => void) => {
      const answer = (reply: any) => {
        if (!isCurrent()) return;
        if (reply?.ret === 1) done(reply);
        else this.refuse(outcome, reply?.err_id);
      };
      // Nor may the line count as dead before.
      hub.msgHelper.setMaxTime(1000 * (seconds + 1));
      hub.msgHelper.sendMsg(globalData.myUid, 0, hallMessage(id, fields), answer, seconds);
    };
    hub.netHelper.TryConnect(() => {
      if (!isCurrent()) return;
      hub.msgHelper.setHallDecoder(msgAutoCode);
      const fields = { apk_id: Number(AppConfig.ApkID), ver: AppConfig.versionCode, acctype, ipv4: '' };
      step(100001, fields, (entry: Entry) => {
        globalData.setServerTime(entry.server_time * 1000);
        this.entry = entry;
        step(100002, {}, (welcome: Welcome) => {
          this.deaf();
          this.unanswered = 0;
          outcome.onInside(entry, welcome);
        });
      });
    });
  }

  private refuse(outcome: Outcome, errorId?: number): void {
    this.deaf();
    if (!errorId) this.unanswered++;
    outcome.onRefused(errorId);
  }
}
