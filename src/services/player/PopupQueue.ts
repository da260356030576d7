import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { stopAll } from '../../core/events/stopAll.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { app } from '../../engine/app.ts';
import type { Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import type { FormOf } from '../../ui/forms/Forms.ts';
import type { UiFrmBase } from '../../ui/forms/UiFrmBase.ts';

/** Raised when the last popup is closed, and when somebody waits for an end that is already there. */
export const ALL_OVER = 'AllUIPropRewardOver';

/** When something that waited for a free hall can be shown. */
export const HALL_IS_FREE = [
  ALL_OVER,
  EventName.on_reJoin_hall,
  EventName.on_gold_to_hall,
  EventName.on_match_to_hall,
  EventName.on_assistant_to_hall,
];

/** No table, and no other popup. */
export const isHallFree = () => !hub.scenceManager.isInGamesceen() && !hub.userManager.funcList.length;

/** A form, and how it is shown. */
export interface Popup {
  form: string;
  show(form: any): void;
  /** Seconds before it shows. */
  delay?: number;
  /** Its form can't be had. Who would ask for it again after the others gives it up, or nothing else would happen. */
  failed?(): void;
}

/** Makes the popup when its turn has come; null when there is nothing to show any more. */
export type PopupStep = () => Popup | null;

export function popup<Name extends string>(form: Name, show: (form: FormOf<Name>) => void, delay = 0): Popup {
  return { form, show, delay };
}

interface Turn {
  step: PopupStep;
  /** Once it is on the screen. */
  form?: UiFrmBase;
}

/**
 * Shows popups one after another: the next comes when the form of the one before is hidden, whoever hid it. The forms
 * know nothing of it.
 */
export class PopupQueue {
  /** The first is the one on the screen. Who empties the list leaves that one standing. */
  funcList: PopupStep[] = [];
  /** What waits for the end of all popups. */
  endFun: (() => void)[] = [];
  private turn: Turn | null = null;

  wake(): Stop {
    return stopAll(
      eventMananger.AddListener(EventName.on_uibase_event, this.notice, this),
      // The forms of the old scene went without a word.
      app.sceneChanged.on(() => this.notice()),
    );
  }

  add(...steps: PopupStep[]): void {
    this.funcList.push(...steps);
    if (steps.length) this.next();
  }

  /** Runs the action once no popup is left, which may be now. */
  showNextFun(action?: () => void): void {
    if (action) this.endFun.push(action);
    this.next();
  }

  /** Forgets everything and takes away what is on the screen. */
  clear(): void {
    const form = this.turn?.form;
    this.turn = null;
    this.funcList = [];
    this.endFun = [];
    if (isShown(form)) form.hide();
  }

  private next(): void {
    // Nothing comes up over the login screen.
    if (!hub.loginService.last_login_data) {
      this.clear();
      return;
    }
    while (!this.turn) {
      const step = this.funcList.at(0);
      const action = step ? () => void this.open({ step }) : this.endFun.shift();
      if (!action) {
        eventMananger.sendEvent(ALL_OVER);
        return;
      }
      try {
        action();
      } catch (error) {
        log.error('after the popups', error);
      }
    }
  }

  private async open(turn: Turn): Promise<void> {
    this.turn = turn;
    await this.show(turn).catch((error) => log.error('popup', error));
    if (!isShown(turn.form)) this.end(turn);
  }

  private async show(turn: Turn): Promise<void> {
    const { scene } = app;
    const wanted = turn.step();
    const form = wanted && (await hub.uiManager.getUiFrmPromise(wanted.form));
    if (!form && app.scene === scene) wanted?.failed?.();
    if (wanted?.delay) await sleep(wanted.delay * 1000);
    // The list may have been emptied meanwhile.
    if (!form?.isValid || this.turn !== turn || !this.funcList.includes(turn.step)) return;
    try {
      wanted!.show(form);
    } finally {
      turn.form = form;
    }
  }

  private notice(): void {
    if (this.turn?.form && !isShown(this.turn.form)) this.end(this.turn);
  }

  private end(turn: Turn): void {
    if (this.turn !== turn) return;
    this.turn = null;
    this.funcList = this.funcList.filter((step) => step !== turn.step);
    this.next();
  }
}

function isShown(form: UiFrmBase | undefined): form is UiFrmBase {
  return !!form?.isValid && form.node.active;
}
