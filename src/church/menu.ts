import type { TwinIcon } from '#/core/Icon';
import type { ScreenKey } from '#/core/places';
import { rightsOf, type Standing } from '#/core/standing';

export interface MenuRow {
  key: string;
  title: string;
  text: string;
  icon: TwinIcon;
  /** A screen of its own in place of a section of the hub. */
  screen?: ScreenKey;
}

/** What the More hub offers, in its order. */
const MORE_MENU: MenuRow[] = [
  {
    key: 'shepherds',
    title: 'Rivaderir Evavar',
    text: 'Submit ministry reports, approvals, people & care, dashboards and oversight.',
    icon: 'briefcase',
  },
  {
    key: 'leaders',
    title: 'Leaders’ panel',
    text: 'Attendance, check-in QR code, members to follow up, and quick tools.',
    icon: 'shield-checkmark',
  },
  {
    key: 'member',
    title: 'My profile',
    text: 'Your page: cover, picture, @username, stories, photos and videos. Sign in here.',
    icon: 'person-circle',
  },
  {
    key: 'community',
    title: 'Didaru Zodevod (videos)',
    text: 'Short videos from the church family. Swipe up, like, comment and post yours.',
    icon: 'film',
    screen: 'community',
  },
  {
    key: 'kids',
    title: 'Zare Divoru',
    text: 'Bible stories read aloud, games, painting and a bedtime prayer for children.',
    icon: 'happy',
    screen: 'kids',
  },
  {
    key: 'ask',
    title: 'Veyla (AI assistant)',
    text: 'Ask anything about the Bible, faith, the church and the app.',
    icon: 'sparkles',
    screen: 'ask',
  },
  {
    key: 'prayer',
    title: 'Prayer wall',
    text: 'Pray for one another and share answered prayers with the church family.',
    icon: 'heart-circle',
  },
  {
    key: 'request',
    title: 'Private prayer request',
    text: 'Goes straight to the ministry pastors only. No one else sees it.',
    icon: 'lock-closed',
  },
  {
    key: 'give',
    title: 'Giving',
    text: 'Give your offering, tithe or seed by mobile money, card or bank.',
    icon: 'heart',
    screen: 'give',
  },
  {
    key: 'chat',
    title: 'Live chat',
    text: 'Talk with the church family. Text, voice notes, pictures and videos.',
    icon: 'chatbubbles',
    screen: 'chat',
  },
  {
    key: 'ministries',
    title: 'Serving & ministries',
    text: 'Your serving roster, who’s on duty, and joining a church team.',
    icon: 'people',
  },
  { key: 'events', title: 'Events', text: 'Services and upcoming gatherings.', icon: 'calendar' },
  {
    key: 'communities',
    title: 'Orvane Communities',
    text: 'Join your hostel fellowship, see when it meets and talk with your group.',
    icon: 'home',
  },
  { key: 'embral', title: 'Embral', text: 'Details coming soon.', icon: 'flame' },
  {
    key: 'orvane',
    title: 'Celebrating',
    text: 'Celebrating God’s goodness: souls won, baptisms, new communities and milestones.',
    icon: 'ribbon',
  },
  {
    key: 'help',
    title: 'Help center',
    text: 'Answers to common questions, and how to reach the church media team.',
    icon: 'help-buoy',
  },
  {
    key: 'problem',
    title: 'Report a problem',
    text: 'Something not working? Tell the media team, with a screenshot.',
    icon: 'construct',
  },
];

export const menuFor = (standing: Standing): MenuRow[] =>
  MORE_MENU.filter(({ key }) => {
    if (key === 'leaders') return standing.account?.profile.is_admin === true;
    if (key === 'shepherds') return rightsOf(standing).access;
    return true;
  });

/** The heading over a section. */
export const titleOf = (section: string): string =>
  section === 'checkin' ? 'Check in' : (MORE_MENU.find(({ key }) => key === section)?.title ?? 'More');
