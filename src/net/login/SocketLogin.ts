import { AppConfig } from '../../core/config/AppConfig.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { hallMessage } from '../hall/hallBase.ts';
import { msgAutoCode } from '../hall/msgAutoCode.ts';
import type { Entry, Welcome } from './hallEntry.ts';

interface Outcome {
  onInside(entry: Entry, welcome: Welcome): void;
  onRefused(errorId: number | undefined): void;
}

/** The two steps of a login on the socket. What an earlier login still hears is out of date. */
export class SocketLogin {
  /** Of the last login; also tells which client this is to the hall. */
  entry: Entry | null = null;
  private turn = 0;

  /** Gives up the login that is under way. */
  end(): void {
    this.turn++;
  }

  /** Whether the login that counts now still does. */
  follow(): () => boolean {
    const { turn } = this;
    return () => turn === this.turn;
  }

  /** Connects anew and signs in. */
  start(acctype: string, outcome: Outcome): void {
    this.end();
    const isCurrent = this.follow();
    const step = (id: number, fields: object | undefined, done: (reply: any) => void) => {
      hub.msgHelper.sendMsg(globalData.myUid, 0, hallMessage(id, fields), (reply) => {
        if (!isCurrent()) return;
        if (reply?.ret === 1) done(reply);
        else outcome.onRefused(reply?.err_id);
      });
    };
    hub.netHelper.TryConnect(() => {
      if (!isCurrent()) return;
      hub.msgHelper.setHallDecoder(msgAutoCode);
      const fields = { apk_id: Number(AppConfig.ApkID), ver: AppConfig.versionCode, acctype, ipv4: '' };
      step(100001, fields, (entry: Entry) => {
        globalData.setServerTime(entry.server_time * 1000);
        this.entry = entry;
        step(100002, undefined, (welcome: Welcome) => outcome.onInside(entry, welcome));
      });
    });
  }
}
