import { AppConfig } from '../../core/config/AppConfig.ts';
import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { app } from '../../engine/app.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import { storage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';
import { LoginMethod } from './channels.ts';

declare module '../../core/state/state.ts' {
  interface ClientConfigRow {
    /** Packages. */
    miniapk_id?: number[];
  }
}

/** Rows of `Client_Config`: kinds of login, and how long each may play before the player must prove who he is. */
const KINDS = 16;
const GRACE = 17;
/** Row of `globalConfig`: packages that ask at once. */
const AT_ONCE = 16;

const PHONE = 0;
const GUEST = 1;
const STEP = 5;

/** Asks players without a proven identity for it, at once or after a time of grace. */
export class IdentityCheck {
  /** Ends the time of grace; what is left of it is kept. */
  stop: Stop = () => {};

  /** After every login. Whether a new player may be welcomed: not where identities are asked for. */
  run(method: LoginMethod): boolean {
    this.stop();
    if (D.Client_Config[GRACE]?.miniapk_id?.includes(AppConfig.ApkID) && isIdentityMissing()) {
      this.startCountdown(method);
      return false;
    }
    if (!D.globalConfig[AT_ONCE]?.globalArry?.includes(AppConfig.ApkID)) return true;
    if (isIdentityMissing()) this.ask();
    return false;
  }

  private startCountdown(method: LoginMethod): void {
    const place = D.Client_Config[KINDS]?.globalArry?.indexOf(kindOf(method)) ?? -1;
    const grace = D.Client_Config[GRACE]?.globalArry?.[place] ?? -1;
    if (grace < 0) return;
    const uid = globalData.myUid;
    // The rest of the time is kept over a restart.
    const key = `${uid}ios_verifyTime`;
    if (!storage.get(key)) storage.set(key, String(grace));
    if (Number(storage.get(key)) <= 0) return void this.ask();
    this.stop = clock.every(STEP * 1000, () => {
      if (!isIdentityMissing() || globalData.myUid !== uid) return void this.stop();
      const left = Number(storage.get(key)) - STEP;
      storage.set(key, String(Math.max(left, 0)));
      if (left > 0) return;
      this.stop();
      this.ask();
    });
  }

  /** A table to which the login leads back takes the window along with the hall: it is shown there, too. */
  private ask(): void {
    showVerify();
    this.stop = app.sceneChanged.on(() => {
      if (isIdentityMissing()) showVerify();
    });
  }
}

function isIdentityMissing(): boolean {
  return !globalData.card_ID || !globalData.card_Name;
}

function showVerify(): void {
  hub.uiManager.getUiFrm('uiVerify', (form) => form.show());
}

function kindOf(method: LoginMethod): number {
  if (method === LoginMethod.PHONE || method === LoginMethod.PHONE_JIYAN) return PHONE;
  return method === LoginMethod.GUEST ? GUEST : -1;
}
