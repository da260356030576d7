import { bundle } from '../../../engine/assets/bundles.ts';

// Compare the mode here, so that a release doesn't contain the debug console.
if (import.meta.env?.MODE !== 'production') bundle('ui_console', () => import('./CConsole.ts'));
