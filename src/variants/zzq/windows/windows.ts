import './uigameMatch_zzq.ts';
import './uigameStartAction_zzq.ts';
import './zzqGameDiss.ts';
import './zzqGameResult.ts';
import './zzqGameTuiJian.ts';
import './zzqToast.ts';
