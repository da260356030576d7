import '../../table/blood/UiGamexuezdingq.ts';
import '../../table/blood/UiGamexuezhuansz.ts';
import '../../table/blood/uiGamexuezuserflg.ts';
import type { mjDataBase } from '../../table/client/mjDataBase.ts';
import { handResult, handResultLayout } from '../../table/families/handResult.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';

const ORDER = ['first', 'second', 'third'];

window(
  'ui_blood://UiGamexzResult',
  handResultLayout,
)(
  handResult(
    ({ currSuanfen302 }: mjDataBase, site) => currSuanfen302?.scoreArr[site]?.strContent,
    ({ huSites }, site) => ORDER[huSites.indexOf(site)],
  ),
);
