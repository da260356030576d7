import { combineStops } from '../../core/events/combineStops.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { app } from '../../engine/app.ts';
import type { Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import type { FormOf, WindowName } from '../../ui/forms/Forms.ts';
import type { UiFrmBase } from '../../ui/forms/UiFrmBase.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    [POPUPS_FINISHED]: [];
  }
}

/** Sent when the last popup has closed, or at once if there is none to wait for. */
export const POPUPS_FINISHED = 'AllUIPropRewardOver';

/** Events after which the hall may be free, so that a waiting popup can open. */
export const HALL_IS_FREE = [
  POPUPS_FINISHED,
  EventName.on_reJoin_hall,
  EventName.on_gold_to_hall,
  EventName.on_match_to_hall,
  EventName.on_assistant_to_hall,
] as const;

/** True if the player isn't at a table or about to open one, and no popup is open or waiting. */
export function canOpenPopup(): boolean {
  const isAtTable = hub.scenceManager.isInGamesceen() || globalData.isLoadGameScence;
  return !isAtTable && !hub.userManager.funcList.length;
}

/** A window that opens as a popup, and how to show it. */
export interface Popup {
  form: WindowName;
  show(form: any): void;
  /** How long to wait before the popup is shown, in seconds. */
  delay?: number;
  /**
   * Called if the popup's window couldn't be loaded. Code that keeps adding the popup until it has been shown must stop
   * then; otherwise the queue would never become empty.
   */
  failed?(): void;
}

/** Creates the popup when all earlier ones have closed. Returns null if there is nothing to show any more. */
export type PopupStep = () => Popup | null;

export function popup<Name extends WindowName>(form: Name, show: (form: FormOf<Name>) => void, delay = 0): Popup {
  return { form, show, delay };
}

/** The popup that is open or being loaded. */
interface CurrentPopup {
  step: PopupStep;
  /** The popup's window. Set once it is shown. */
  form?: UiFrmBase;
}

/**
 * Shows popups one after another. The next one opens when the window of the previous one is hidden, for whatever
 * reason. The windows don't know about the queue.
 */
export class PopupQueue {
  /** The popups in the queue, including the current one. Emptying the list doesn't close the current popup. */
  funcList: PopupStep[] = [];
  /** Actions that wait until all popups have closed. */
  endFun: (() => void)[] = [];
  private current: CurrentPopup | null = null;

  wake(): Stop {
    return combineStops(
      eventMananger.AddListener(EventName.on_uibase_event, this.checkClosed, this),
      // A change of scene removes windows without sending an event.
      app.sceneChanged.on(() => this.checkClosed()),
    );
  }

  add(...steps: PopupStep[]): void {
    this.funcList.push(...steps);
    if (steps.length) this.showNext();
  }

  /** Runs the action once no popup is left, which may be now. */
  showNextFun(action?: () => void): void {
    if (action) this.endFun.push(action);
    this.showNext();
  }

  /** Clears the queue and closes the current popup. */
  clear(): void {
    const form = this.current?.form;
    this.current = null;
    this.funcList = [];
    this.endFun = [];
    if (isShown(form)) form.hide();
  }

  /** Opens the next popup, unless one is still open. If there is none, runs the actions that wait for the end. */
  private showNext(): void {
    // No popup may open over the login screen.
    if (!hub.loginService.last_login_data) {
      this.clear();
      return;
    }

    // `open` sets `current` at once, which ends the loop. An action may add popups, which open before the next action.
    while (!this.current) {
      const [nextStep] = this.funcList;
      const [nextAction] = this.endFun;
      if (nextStep) {
        void this.open({ step: nextStep });
      } else if (nextAction) {
        this.endFun.shift();
        runAction(nextAction);
      } else {
        eventMananger.sendEvent(POPUPS_FINISHED);
        return;
      }
    }
  }

  private async open(turn: CurrentPopup): Promise<void> {
    this.current = turn;
    await this.loadAndShow(turn).catch((error) => log.error('popup', error));
    if (!isShown(turn.form)) this.end(turn);
  }

  /** Loads the popup's window and shows it. Does nothing if the popup has nothing to show any more. */
  private async loadAndShow(turn: CurrentPopup): Promise<void> {
    const previousScene = app.scene;
    const nextPopup = turn.step();
    if (!nextPopup) return;

    const form = await hub.uiManager.getUiFrmPromise(nextPopup.form);
    // A change of scene drops the request for the window. That isn't a failure, because the popup can be added again.
    const hasSceneChanged = app.scene !== previousScene;
    if (!form && !hasSceneChanged) nextPopup.failed?.();
    if (nextPopup.delay) await sleep(nextPopup.delay * 1000);

    // The queue may have been emptied meanwhile.
    const isStillQueued = this.current === turn && this.funcList.includes(turn.step);
    if (!form?.isValid || !isStillQueued) return;

    try {
      nextPopup.show(form);
    } finally {
      // The window may be visible even if `show` has failed. The queue then waits until it has closed.
      turn.form = form;
    }
  }

  private checkClosed(): void {
    if (this.current?.form && !isShown(this.current.form)) this.end(this.current);
  }

  /** Removes the closed popup from the queue and opens the next one. */
  private end(turn: CurrentPopup): void {
    if (this.current !== turn) return;

    this.current = null;
    this.funcList = this.funcList.filter((step) => step !== turn.step);
    this.showNext();
  }
}

/** Runs an action that has waited for the popups. If it fails, the other actions still run. */
function runAction(action: () => void): void {
  try {
    action();
  } catch (error) {
    log.error('after the popups', error);
  }
}

function isShown(form: UiFrmBase | undefined): form is UiFrmBase {
  return !!form?.isValid && form.node.active;
}
