/*
 * Registers the `ui_assistant` bundle, whose module is imported when the callback runs.
 */
import { bundle } from '../../../../engine/assets/bundles.ts';

bundle('ui_assistant', () => import('./UiAssistantUseProp.ts'));
