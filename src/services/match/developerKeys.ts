/*
 * Maps single typed letters to actions that work on every screen: signing in again, and outside
 * production builds also opening tournament windows with fixed or sample data. Each typed key is
 * upper-cased and looked up in one table, so upper and lower case do the same, and a key without
 * an entry is ignored.
 */
import { globalData } from '../../core/state/GlobalData.ts';
import type { Stop } from '../../engine/clock.ts';
import { keys } from '../../engine/keys.ts';
import { hub } from '../../hub.ts';
import { signInAgain } from '../../net/login/signInAgain.ts';
import { share_type } from '../../net/share/SharePointType.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { showMatchWindow } from './showMatchWindow.ts';

const WAITING_PICTURE = 'ui_match://static/image/MatchGameWaitingDialog/Bsc_dengdaijinji';

const showAnimation = (name: string) => () => showForm('MatchStartWindow', WAITING_PICTURE, name);

const KEY_ACTIONS: Record<string, (() => void) | undefined> = {
  Q: signInAgain,
  // These let developers look at single parts of tournaments. They are left out of releases.
  ...(import.meta.env?.MODE !== 'production' && {
    P: showAnimation('1lun'),
    O: showAnimation('2lun'),
    I: showAnimation('3lun'),
    U: showAnimation('texiao'),
    W: () => showMatchWindow('MatchMainWindow'),
    N: () => void hub.shareHelper.tryShare(share_type.type_19),
    // `sampleResult` is declared further down, which works because it is called only when the key
    // is pressed.
    R: () => showMatchWindow('MatchMyRewardWindow_new', sampleResult()),
  }),
};

/**
 * A function rather than a constant, so that the IDs are those at the moment of the key press.
 */
const sampleResult = () => ({
  template_id: 0,
  match_id: globalData.matchID,
  reward_id: 200033,
  app_user_list: [{ app_user_id: globalData.myUid, rank: 2, score: 0, state: 0 }],
});

/** Listens for the developers' keys that work on every screen. */
export const listenForKeys = (): Stop => keys.typed.on((key) => KEY_ACTIONS[key.toUpperCase()]?.());
