/*
 * Describes the table that the lesson is played on. It takes messages, data and steps from the
 * regular game and differs mainly in its client, which runs a script.
 */
import { mahjongSteps } from '../../../table/client/mahjongSteps.ts';
import { mahjongTable } from '../../../table/mahjong.ts';
import { kwxData } from '../kwxData.ts';
import { plain } from '../messages.ts';
import { kwxSteps } from '../steps.ts';
import { TAUGHT_GAME } from './deal.ts';
import { LessonClient } from './LessonClient.ts';

export default mahjongTable({
  messages: plain,
  data: kwxData,
  replaces: { UiGameOper: 'uigameshiykwxoper' },
  makeClient: () => new LessonClient({ ...mahjongSteps, ...kwxSteps }, {}),
  isWithoutTrustees: true,
  rulesGame: TAUGHT_GAME,
});
