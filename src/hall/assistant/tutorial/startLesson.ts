/** Explains the main window; `stage` is one of `GuideStage`. */
export function startLesson(_stage: number): void {}
