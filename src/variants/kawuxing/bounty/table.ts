import { Opt_Enum_MJ } from '../../../table/protocol/codes.ts';
import { FLAGGED_ANSWER_LAYOUT } from '../../../table/protocol/requests.ts';
import { crazyWindows } from '../crazy.ts';
import { kawuxing } from '../table.ts';
import { bountyData } from './bountyData.ts';
import { bounty, requests } from './messages.ts';
import { bountySteps } from './steps.ts';

export default kawuxing({
  messages: bounty,
  data: bountyData,
  steps: bountySteps,
  answer: FLAGGED_ANSWER_LAYOUT,
  seatAcks: requests,
  calls: {
    [Opt_Enum_MJ.LIANG_DAO]: { sign: 'liangdao' },
    // Planting a flag isn't announced with a sign, because the flag itself is shown.
    [Opt_Enum_MJ.CHAQI_PAI]: { sign: '' },
  },
  replaces: { ...crazyWindows, uiGamediss: 'uigamexskwxdiss' },
  details: 'uigamexskwxresult',
  tiles: 96,
});
