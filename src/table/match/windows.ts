import './MatchGameInfoDialog.ts';
import './MatchGameRoundInfoDialog.ts';
import './MatchGameWaitingDialog.ts';
import './MatchInfoDialog.ts';
import './MatchMyRewardWindow.ts';
import './MatchStartAndEndDialog.ts';
import './MatchStartWindow.ts';
