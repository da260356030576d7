/** Features of the game that are unlocked at an account level. */
export const FunctionType = {
  none: -1,
  town: 1,
  msxy: 2, // teaching hall
  match: 3,
  town_medal: 4,
  town_pet: 5,
  shenshou: 6, // divine-beast rooms
} as const;
