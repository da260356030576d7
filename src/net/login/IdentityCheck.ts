import { AppConfig } from '../../core/config/AppConfig.ts';
import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { app } from '../../engine/app.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import { storage } from '../../engine/storage.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { LoginMethod } from './channels.ts';

declare module '../../core/state/state.ts' {
  interface ClientConfigRow {
    /** IDs of the app packages that the row applies to. */
    miniapk_id?: number[];
  }
}

/**
 * Rows of `Client_Config`. The first one lists kinds of login, such as by phone number or as a guest. The second one
 * contains, for each kind, how many seconds a player can play before they have to verify their identity, or -1 for no
 * limit.
 */
const LOGIN_KINDS_ROW = 16;
const GRACE_ROW = 17;
/** Row of `globalConfig` with the app packages whose players have to verify their identity right after the login. */
const IMMEDIATE_ROW = 16;

const PHONE_KIND = 0;
const GUEST_KIND = 1;
const TICK_SECONDS = 5;

/**
 * Asks players to verify their identity if they haven't yet, either right after the login or once they have played for
 * some time.
 */
export class IdentityCheck {
  /**
   * Keeps the identity window from opening until the next login. How long the player can still play without verifying
   * their identity stays stored.
   */
  stop: Stop = () => {};

  /**
   * Called after every login. Returns true if a new player can be welcomed now. A player who still has to verify their
   * identity isn't welcomed.
   */
  run(method: LoginMethod): boolean {
    this.stop();

    const canVerifyLater = includesOwnPackage(D.Client_Config[GRACE_ROW]?.miniapk_id);
    if (canVerifyLater && isIdentityMissing()) {
      this.startCountdown(method);
      return false;
    }

    const hasToVerifyNow = includesOwnPackage(D.globalConfig[IMMEDIATE_ROW]?.globalArry);
    if (!hasToVerifyNow) return true;

    if (isIdentityMissing()) this.requestIdentity();
    return false;
  }

  /** Requests the player's identity after the time for which their kind of login allows them to play without it. */
  private startCountdown(method: LoginMethod): void {
    // The rows belong together: the second one has the time for the kind at the same position in the first one.
    const kindIndex = D.Client_Config[LOGIN_KINDS_ROW]?.globalArry?.indexOf(loginKindOf(method)) ?? -1;
    const graceSeconds = D.Client_Config[GRACE_ROW]?.globalArry?.[kindIndex] ?? -1;
    if (graceSeconds < 0) return;

    // The time left is stored, so that it continues after a restart.
    const uid = globalData.myUid;
    const key = `${uid}ios_verifyTime`;
    if (!storage.get(key)) storage.set(key, String(graceSeconds));

    const isTimeOver = Number(storage.get(key)) <= 0;
    if (isTimeOver) {
      this.requestIdentity();
      return;
    }

    this.stop = clock.every(TICK_SECONDS * 1000, () => {
      const isStillNeeded = isIdentityMissing() && globalData.myUid === uid;
      if (!isStillNeeded) {
        this.stop();
        return;
      }

      const secondsLeft = Number(storage.get(key)) - TICK_SECONDS;
      storage.set(key, String(Math.max(secondsLeft, 0)));
      if (secondsLeft > 0) return;

      this.stop();
      this.requestIdentity();
    });
  }

  /**
   * Opens the identity window. If the login returns the player to a table, the window closes together with the hall, so
   * it is opened again there.
   */
  private requestIdentity(): void {
    showVerify();
    this.stop = app.sceneChanged.on(() => {
      if (isIdentityMissing()) showVerify();
    });
  }
}

/**
 * Whether a list of app packages in a table includes this one. Also accepts a single ID without brackets, because an
 * error here would keep all players from logging in.
 */
function includesOwnPackage(ids: unknown): boolean {
  return String(ids).split(',').includes(String(AppConfig.ApkID));
}

function isIdentityMissing(): boolean {
  return !globalData.card_ID || !globalData.card_Name;
}

function showVerify(): void {
  showForm('uiVerify');
}

/** Returns the number of this kind of login in the configuration, or -1 if it has none. */
function loginKindOf(method: LoginMethod): number {
  if (method === LoginMethod.PHONE || method === LoginMethod.PHONE_JIYAN) return PHONE_KIND;
  if (method === LoginMethod.GUEST) return GUEST_KIND;
  return -1;
}
