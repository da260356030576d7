import '../../table/blood/UiGamexuezdingq.ts';
import '../../table/blood/UiGamexuezhuansz.ts';
import '../../table/blood/uiGamexuezuserflg.ts';
