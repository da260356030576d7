// Draws the friends whom the player can invite to a room. The platform runs this script apart from the game, which has no
// access to friends' names. The game shows the canvas, and tells where on the screen it is.
const ROW_HEIGHT = 120;
/** Players store this key when they first open the list, so that their friends find them. */
const PLAYER_KEY = 'qe_bf';

const canvas = wx.getSharedCanvas();
const context = canvas.getContext('2d');
let friends = [];
const loadedImages = new Set();
/** Where the canvas is shown, in screen pixels, and what an invitation contains; null while it is hidden. */
let shown = null;
let scroll = 0;
let touch = null;
/** Whether the touch is on the list, which the game reports, because another window may be in front of the list. */
let isOnList = false;

wx.onMessage(({ event, size, data }) => {
  if (event === 'clear') {
    shown = null;
    draw();
  } else if (event === 'bfstatr') {
    shown = { size, data };
    scroll = 0;
    loadFriends();
  } else if (event === 'reflash') {
    loadFriends();
  } else if (event === 'touch') {
    isOnList = true;
  }
});

function loadFriends() {
  wx.getFriendCloudStorage({
    keyList: [PLAYER_KEY],
    success({ data }) {
      friends = data.map((friend) => ({ ...friend, image: loadImage(friend.avatarUrl) }));
      draw();
    },
  });
}

function loadImage(url) {
  const image = wx.createImage();
  image.onload = () => {
    loadedImages.add(image);
    draw();
  };
  image.src = url;
  return image;
}

function draw() {
  context.clearRect(0, 0, canvas.width, canvas.height);
  if (!shown) return;

  context.textBaseline = 'middle';
  context.font = '40px sans-serif';
  const buttonX = canvas.width - 116;
  for (const [index, { nickname, image }] of friends.entries()) {
    const middle = (index + 0.5) * ROW_HEIGHT - scroll;
    if (loadedImages.has(image)) context.drawImage(image, 0, middle - 44, 88, 88);
    context.fillStyle = '#FBEED2';
    context.fillText(nickname, 104, middle, buttonX - 120);
    context.fillStyle = '#F7901A';
    context.fillRect(buttonX, middle - 36, 116, 72);
    context.fillStyle = '#FFFFFF';
    context.fillText('邀请', buttonX + 18, middle);
  }
}

/** Returns how far below the canvas's upper edge a touch is, in its own pixels; null if it is beside the canvas. */
function placeOf({ clientX, clientY }) {
  if (!shown) return null;
  const { x, y, width, height } = shown.size;
  const isInside = clientX >= x && clientX <= x + width && clientY >= y && clientY <= y + height;
  return isInside ? ((clientY - y) / height) * canvas.height : null;
}

const followedFinger = (fingers) => fingers.find(({ identifier }) => identifier === touch?.identifier);

wx.onTouchStart(({ changedTouches: [finger] }) => {
  const place = placeOf(finger);
  if (place !== null) touch = { identifier: finger.identifier, start: place, scroll, isTap: true };
  // A thumb that only rests on the list while another finger acts must not invite anybody.
  else if (touch) touch.isTap = false;
});

wx.onTouchMove(({ changedTouches }) => {
  const finger = followedFinger(changedTouches);
  const place = finger ? placeOf(finger) : null;
  if (place === null || !isOnList) return;
  const distance = touch.start - place;
  if (Math.abs(distance) > 10) touch.isTap = false;
  scroll = Math.max(0, Math.min(touch.scroll + distance, friends.length * ROW_HEIGHT - canvas.height));
  draw();
});

wx.onTouchEnd(({ changedTouches }) => {
  if (touch && !followedFinger(changedTouches)) return;
  const friend = isOnList && touch?.isTap && friends[Math.floor((touch.start + scroll) / ROW_HEIGHT)];
  touch = null;
  isOnList = false;
  if (!friend) return;
  const { title, imageUrl, imageUrlId } = shown.data;
  wx.shareMessageToFriend({ openId: friend.openid, title, imageUrl, imageUrlId });
});
