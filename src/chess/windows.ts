import './chinaxqEffect.ts';
import './chinaxqInfoBtn.ts';
import './chinaxqMain.ts';
import './chinaxqPlayerOpt.ts';
import './chinaxqSetting.ts';
import './chinaxqTips.ts';
