import { bundle } from '../../../engine/assets/bundles.ts';

bundle('ui_console', () => import('./CConsole.ts'));
