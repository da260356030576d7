import { showForm } from '../../windows.ts';

/** Explains the main window; `stage` is one of `GuideStage`. */
export function startLesson(stage: number): void {
  void showForm('UiAssistantGuide', stage);
}
