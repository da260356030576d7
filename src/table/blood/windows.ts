import './UiGamexuezdingq.ts';
import './UiGamexuezhuansz.ts';
import './uiGamexuezuserflg.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import type { mjDataBase } from '../client/mjDataBase.ts';
import { handResult, handResultLayout } from '../families/handResult.ts';
import { placeOf } from './bloodData.ts';

window(
  'ui_blood://UiGamexzResult',
  handResultLayout,
)(handResult(({ currSuanfen302 }: mjDataBase, site) => currSuanfen302?.scoreArr[site]?.strContent, placeOf));
