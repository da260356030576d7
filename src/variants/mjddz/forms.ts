import { bundle } from '../../engine/assets/bundles.ts';
import { registerTable } from '../../table/table.ts';
import { registerForms } from '../../ui/forms/UI_CONFIG.ts';

registerTable({ games: [4143], load: () => import('./table.ts'), isreplay: false });

registerForms('ui_mjddz', { uiGamemjddzdiss: { isResult: true } });
bundle('ui_mjddz', () => import('./uiGamemjddzdiss.ts'));
