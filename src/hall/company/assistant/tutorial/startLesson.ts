import { showForm } from '../../../../ui/forms/showForm.ts';

/** Starts a tutorial on the main window. `stage` is one of `GuideStage`. */
export function startLesson(stage: number): void {
  showForm('UiAssistantGuide', stage);
}
