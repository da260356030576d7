/** How a form is loaded and shown. */
export interface FormRow {
  /** Address of the layout: bundle, "://" and path. */
  bundle: string;
  /** A form is drawn above every form of a lower layer. */
  layer: number;
  /** Whether the loading mask shows while it loads; yes, unless false. */
  showMask?: boolean;
  /** Frames a second while it is shown. */
  fps?: number;
  /** Closing destroys it. */
  release?: boolean;
}

/** Rows by form name; every feature adds its own. */
export const UI_CONFIG: Record<string, FormRow> = Object.create(null);

export function registerForms(rows: Record<string, FormRow>): void {
  Object.assign(UI_CONFIG, rows);
}
