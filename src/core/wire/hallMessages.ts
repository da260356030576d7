import { addMissingFields } from './defaultFields.ts';
import { type HallMessage, HallRequest, messagesById } from './defineMessages.ts';
import { accountMessages } from './hall/account.ts';
import { achievementMessages } from './hall/achievements.ts';
import { activityMessages } from './hall/activities.ts';
import { assistantMessages } from './hall/assistants.ts';
import { bagMessages } from './hall/bag.ts';
import { battleRoomMessages } from './hall/battleRooms.ts';
import { beastRoomMessages } from './hall/beastRooms.ts';
import { bountyMessages } from './hall/bounty.ts';
import { clubMessages } from './hall/clubs.ts';
import { coinRoomMessages } from './hall/coinRooms.ts';
import { danMessages } from './hall/danTiers.ts';
import { eliminationMessages } from './hall/elimination.ts';
import { exchangeMessages } from './hall/exchange.ts';
import { friendRoomMessages } from './hall/friendsRooms.ts';
import { loginMessages } from './hall/login.ts';
import { mailMessages } from './hall/mails.ts';
import { makeTenMessages } from './hall/makeTenPages.ts';
import { makeTenVersusMessages } from './hall/makeTenVersus.ts';
import { newPlayerMessages } from './hall/newPlayers.ts';
import { puzzleMessages } from './hall/puzzles.ts';
import { shopMessages } from './hall/shop.ts';
import { taskMessages } from './hall/tasks.ts';
import { tournamentMessages } from './hall/tournaments.ts';
import { townMessages } from './hall/town.ts';
import { userMessages } from './hall/users.ts';

/**
 * Every message between the client and the hall, by name. `request(Hall.claimTask, { task_id })` sends one, and
 * `hall.push(uid, Hall.bagChanged, { data })` in the local hall. Each family defines its messages in a file in `hall/`.
 */
export const Hall = {
  ...accountMessages,
  ...achievementMessages,
  ...activityMessages,
  ...assistantMessages,
  ...bagMessages,
  ...battleRoomMessages,
  ...beastRoomMessages,
  ...bountyMessages,
  ...clubMessages,
  ...coinRoomMessages,
  ...danMessages,
  ...eliminationMessages,
  ...exchangeMessages,
  ...friendRoomMessages,
  ...loginMessages,
  ...mailMessages,
  ...makeTenMessages,
  ...makeTenVersusMessages,
  ...newPlayerMessages,
  ...puzzleMessages,
  ...shopMessages,
  ...taskMessages,
  ...tournamentMessages,
  ...townMessages,
  ...userMessages,
};

type Messages = typeof Hall;
export type MessageName = keyof Messages;
export type RequestName = { [Name in MessageName]: Messages[Name] extends HallRequest ? Name : never }[MessageName];

/** What the client sends with a request. */
export type RequestFields<Name extends RequestName> = Messages[Name]['fields'];
/** The reply to a request, with `ret` and `err_id`. */
export type HallReply<Name extends RequestName> = Messages[Name]['content'];
/** The content of a push message, or of a reply without `ret` and `err_id`. */
export type HallContent<Name extends MessageName> = Messages[Name] extends { answer: infer Answer }
  ? Answer
  : Messages[Name]['content'];

/** Returns the message with this id, or undefined if the client doesn't know it. */
export const findMessage = (id: number): HallMessage | undefined => messagesById.get(id);

/** Returns how the fields of a request are sent; undefined if it has no body. */
export const descriptionOf = (id: number) => (findMessage(id) as HallRequest | undefined)?.description;

/** Requests whose `ret` means nothing: the hall has only refused them if the reply contains an error ID. */
const SUCCEED_WITHOUT_ERROR_ID = new Set<HallMessage | undefined>([
  Hall.getAchievements,
  Hall.claimAchievement,
  Hall.claimAchievementLevel,
  Hall.openFirstDaysBox,
  Hall.unlockFreeDoublings,
  Hall.getFreeDoublings,
  Hall.useFreeDoubling,
  Hall.getUnlimitedDoublings,
  Hall.refillBalance,
  Hall.getVault,
  Hall.emptyVault,
  Hall.getOtherTown,
  Hall.takeFromOtherVault,
  Hall.announceTownAttack,
  Hall.attackBuilding,
  Hall.throwRaidBomb,
  Hall.getTownNotices,
  Hall.getTownRanking,
  Hall.usePetFreePower,
  Hall.givePetPower,
  Hall.givePetExperience,
  Hall.getTownCards,
  Hall.claimMedal,
]);

/**
 * Requests that have succeeded with any `ret` except 0, and also if it is missing. For requests of the town that are
 * also in the list above, that list applies.
 */
const SUCCEED_WITH_ANY_CODE = new Set<HallMessage | undefined>([
  ...Object.values(townMessages).filter((message) => message instanceof HallRequest),
  Hall.claimNewPlayerGift,
  Hall.changeTitle,
  Hall.getPrivacyRecords,
]);

/** Requests that have succeeded with any `ret` except 0, but not if it is missing. */
const SUCCEED_WITH_OTHER_CODES = new Set<HallMessage | undefined>([
  Hall.getClubs,
  Hall.getClubDetail,
  Hall.shareWithClub,
  Hall.leaveClub,
  Hall.toggleClubCard,
  Hall.likeClubPost,
  Hall.getTournaments,
]);

/**
 * Fills in the fields that the server has left out, and sets `ret` to 1 if the request has succeeded. A refusal is
 * returned unchanged because it has no other fields.
 */
export function withDefaults<T extends { ret?: number; err_id?: number }>(id: number, message: T): T {
  if (message.err_id) return message;

  const definition = findMessage(id);
  const codeMeansNothing = SUCCEED_WITHOUT_ERROR_ID.has(definition);
  const codeMeansSuccess = SUCCEED_WITH_ANY_CODE.has(definition) && message.ret !== 0;
  const isOtherSuccess = SUCCEED_WITH_OTHER_CODES.has(definition) && !!message.ret;
  if (codeMeansNothing || codeMeansSuccess || isOtherSuccess) message.ret = 1;

  return definition?.defaults ? addMissingFields(message, definition.defaults) : message;
}

const encodedFieldsById: Record<number, string[] | undefined> = {};

/** The fields that are sent percent-encoded, by message id. */
export const percentFields: Readonly<typeof encodedFieldsById> = encodedFieldsById;

// A description with `words` marks a field that is sent percent-encoded.
for (const { id } of messagesById.values()) {
  const description = descriptionOf(id) ?? {};
  const encodedFields = Object.keys(description).filter((name) => String(description[name]).startsWith('words'));
  if (encodedFields.length) encodedFieldsById[id] = encodedFields;
}
