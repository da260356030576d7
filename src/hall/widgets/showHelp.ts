import { D } from '../../core/config/D.ts';
import { showForm } from '../../ui/forms/showForm.ts';

declare module '../../core/config/D.ts' {
  interface Tables {
    /** Documents. `content` is the address of the text. */
    helpInfo: { title: string; content: string };
  }
}

/** Opens a help text by its row of `helpInfo`, if there is one. */
export function showHelp(row: number): void {
  const document = D.helpInfo[row];
  if (document) showForm('UiActRule', { title: document.title, url: document.content });
}
