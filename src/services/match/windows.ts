import { hub } from '../../hub.ts';

export function show(window: string, view?: unknown): void {
  hub.uiManager.getUiFrm(window, (form) => form.show(view));
}

export function hide(...windows: string[]): void {
  for (const window of windows) hub.uiManager.HideFrm(window);
}
