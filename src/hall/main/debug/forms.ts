import { bundle } from '../../../engine/assets/bundles.ts';

// The mode is compared here so that a release doesn't contain the console.
if (import.meta.env?.MODE !== 'production') bundle('ui_console', () => import('./CConsole.ts'));
