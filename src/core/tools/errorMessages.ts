import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { D } from '../config/D.ts';
import { eventMananger } from '../events/EventMananger.ts';
import { EventName } from '../events/EventName.ts';

declare module '../config/D.ts' {
  interface Tables {
    errorCode: ErrorCodeRow;
  }
}

declare module '../events/Events.ts' {
  interface Events {
    /** Sent when the player is shown that a request has failed. */
    on_refused: [];
  }
}

export interface ErrorCodeRow {
  /** 1 is shown as a toast, everything else as a dialog. */
  type: number;
  errorInfo: string;
}

const UNKNOWN_ERROR: ErrorCodeRow = { type: 1, errorInfo: '您的数据迷路了，赶快重新试试吧~' };

/** Shows the player that a request got no reply. */
export function showNoReply(): void {
  eventMananger.sendEvent(EventName.on_refused);
  hub.UiToast.showToast(UNKNOWN_ERROR.errorInfo, 1.5);
}

/** Shows the player why the server has refused an HTTP call, or a general error if it gives no reason. */
export function showReason(reason: string | undefined): void {
  if (reason) hub.UiToast.showToast(reason);
  else showNoReply();
}

/**
 * Shows the player the message for an error id from the server. `done` runs after the toast, or when the dialog is
 * confirmed.
 */
export function showErrorCode(errorId: number | string | null | undefined, done: (() => void) | null = null): void {
  const { type, errorInfo } = findErrorRow(errorId) ?? UNKNOWN_ERROR;
  eventMananger.sendEvent(EventName.on_refused);

  const isToast = type === 1;
  if (isToast) {
    hub.UiToast.showToast(errorInfo, 1.5, done);
    return;
  }

  hub.uiManager.getUiFrm('UiHallTip', (dialog) => {
    dialog.show();
    dialog.setMessage(errorInfo);
    dialog.setTitle('温馨提示');
    dialog.setBtnText('确定');
    dialog.setCloseBtnShow(false);
    dialog.setOkClickListener(() => {
      // Hides the dialog first, because `done` may open it again for another message.
      dialog.hide();
      done?.();
    });
  });
}

/** Returns the message for an error id from the server. If there is none, this is logged. */
function findErrorRow(errorId: number | string | null | undefined): ErrorCodeRow | undefined {
  if (!errorId) {
    log.warn("can't find the errorid null");
    return undefined;
  }

  const row = D.errorCode[errorId];
  if (!row) log.error("can't find the errorid in table:", errorId);
  return row;
}
