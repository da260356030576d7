import { ActiveType } from './ActiveType.ts';

type ActivityName = keyof typeof ActiveType;
export type EntranceVariant = 'small' | 'big' | 'user_back' | 'c10ttlTaskCenter';
type EntrancePrefabs = Readonly<{ normal: string } & Partial<Record<EntranceVariant, string>>>;

/** Activities that have a button in the interface, and the variants of the button in addition to the normal one. */
const variants: Partial<Record<ActivityName, EntranceVariant[]>> = {
  ActTypeSign: [],
  ActTypeLottery: [],
  ActTypeTask: ['big', 'user_back'],
  ActTypePullNew: [],
  ActTypeFirstPay: ['small'],
  ActTypeFirstPayGift: ['small'],
  ActTypeSequenceBuy: [],
  ActTypeCheapGift: ['small', 'big', 'user_back'],
  ActTypeQuickToRoom: [],
  ActTypeMonthSign: [],
  ActTypePayBackDouble: [],
  ActTypeAirddropGift: [],
  ActTypeCollection: [],
  ActTypeDragonBoat: [],
  ActTypeRevengeGift: [],
  ActTypeBounty: [],
  ActTypePaiJuHongbao: [],
  ActTypeFreeHongbao: [],
  ActTypePaiJuHongbaoNew: [],
  ActTypeSevenSignIn: [],
  ActTreasuryCome: [],
  ActKingComeBack: [],
  ActTypeTimeLogin: [],
  ActTypeCheapbean: [],
  ActTypeSevenSignInGQ: ['user_back', 'c10ttlTaskCenter'],
  ActTypeHongyunfudai: [],
  ActTypeSurpriseGift: [],
  ActTypeMonthCard: [],
  ActTypeSequenceGift: [],
  ActTypeSnipeZB: [],
  ActTypeTofraGift: [],
  ActTypeHaiLao: [],
  ActTypeQsl: [],
  ActTypeGoldGod: [],
  ActTypeDigReward: [],
  ActTypeDressExperience: [],
  ActTypeBoat: ['big'],
  ActTypeSecretReward: [],
  ActTypeHotSale: [],
  ActTypeMonopoly: [],
  ActTypeThreeDaysGift: [],
  ActTypeLimitlessGift: [],
  ActTypeJigsawEncounter: ['big'],
  ActTypeHolidayCollection: [],
  ActTypeMaiPai: [],
  ActTypeC10WeekCard: [],
  ActTypeChristmas: [],
  ActTypeC10NewGift: [],
  ActTypeC10Wheel: [],
  ActTypeC10Airdrop: [],
  ActTypeGameRward: ['big'],
  ActTypeVipSignin: ['big'],
  ActTypeDigBox: ['big'],
  ActTypeOptionalGift: [],
  ActTypePayBackDouble_New: [],
  ActTypeSuperMonthCard: [],
  ActTypeInfinitePlay: [],
  ActTypeKingBack_New: [],
  ActTypeStagecomebackGift: [],
  ActKingComeBack_AB: [],
};

/** Activities whose button has another prefab number than their type. */
const prefabNumbers: Partial<Record<ActivityName, number>> = { ActTypeLottery: 7, ActKingComeBack_AB: 149 };

/** Prefab addresses of the buttons that open activities, by activity type. */
export const ActBtnEntrance: Readonly<Record<number, EntrancePrefabs | undefined>> = Object.fromEntries(
  (Object.keys(variants) as ActivityName[]).map((name) => [ActiveType[name], prefabsOf(name)]),
);

function prefabsOf(name: ActivityName): EntrancePrefabs {
  const normal = `ui_act://prefab/btnEntarce/act_${prefabNumbers[name] ?? ActiveType[name]}`;
  const prefabs: Record<string, string> & { normal: string } = { normal };
  for (const variant of variants[name]!) prefabs[variant] = `${normal}_${variant}`;
  return prefabs;
}

/**
 * Returns the prefab address of an activity's button, in the preferred variant if it exists; undefined for activities
 * without a button.
 */
export function entrancePrefab(type: number, variant: EntranceVariant): string | undefined {
  const prefabs = ActBtnEntrance[type];
  return prefabs?.[variant] ?? prefabs?.normal;
}
