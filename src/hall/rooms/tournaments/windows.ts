import './MatchAnchorCompetitionDialog.ts';
import './MatchMainWindow.ts';
import './MatchNoticeWindow.ts';
import './MatchRecordWindow.ts';
import './MatchRewardAndDetailWindow.ts';
import './uimatchtelinfo.ts';
