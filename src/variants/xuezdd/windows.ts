/*
 * Loads shared windows of the blood battle and defines the one with the details of a hand.
 */
import '../../table/blood/UiGamexuezdingq.ts';
import '../../table/blood/UiGamexuezhuansz.ts';
import '../../table/blood/uiGamexuezuserflg.ts';
import { placeOf } from '../../table/blood/bloodData.ts';
import type { mjDataBase } from '../../table/client/mjDataBase.ts';
import { handResult, handResultLayout } from '../../table/families/handResult.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';

// Texts are looked up by seat number, so `scoreArr` has to be in the order of the seats.
window(
  'ui_blood://UiGamexzResult',
  handResultLayout,
)(handResult(({ currSuanfen302 }: mjDataBase, site) => currSuanfen302?.scoreArr[site]?.strContent, placeOf));
