import './uiDan.ts';
import './uiDanInherit.ts';
import './uiDanSeasonRecord.ts';
import './uiDanUpgrade.ts';
import './uiNewDan.ts';
import './uiNewSeason.ts';
