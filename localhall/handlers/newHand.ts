import { guideIDByName } from '../../src/core/constants/guideIDByName.ts';
import { type Handlers, refuse } from '../handler.ts';
import { COINS } from '../items.ts';
import { type Player, playerData } from '../Players.ts';
import { RoomError } from '../tables/roomErrors.ts';
import { addAndShowItems } from './bagItems.ts';
import { hallStateOf } from './hallManagers.ts';

const { PENG, AGANG, MGANG, BGANG } = guideIDByName;
const LESSONS = [PENG, AGANG, MGANG, BGANG];

const tutorialState = (player: Player) => playerData(player, 'newHand', () => ({ is_received: 0 }));

/** The tutorial before a new player's first hand, with a reward at its end. */
export const handlers: Handlers = {
  getFirstHandTutorial: ({ player }) => tutorialState(player),

  finishFirstHandTutorial: ({ hall, player }) => {
    if (tutorialState(player).is_received) return refuse(RoomError.LESSON_DONE);
    tutorialState(player).is_received = 1;
    // The tutorial's hand covers all of these lessons, so they count as finished.
    hallStateOf(player).finishType = LESSONS;
    addAndShowItems(hall, player, [{ prop_id: COINS, prop_num: 1000 }]);
    return {};
  },
};
