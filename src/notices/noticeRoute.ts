import type { Route } from '#/core/routes';

export interface NotificationData {
  type?: string;
  id?: string;
  who?: string;
  x_from?: string;
  from?: string;
  post?: string;
  part?: string;
  date?: string;
}

/** The screen that a tapped notice opens. Calls are answered elsewhere: they ring instead. */
export function routeOfNotice(data: NotificationData): Route | null {
  const { id, post, part, date } = data;
  const who = data.who ?? data.x_from ?? data.from;
  switch (data.type) {
    case 'meeting':
      return ['meet', { join: id }];
    case 'live':
      return ['community', { live: id }];
    case 'cdm':
      return ['community', { inbox: who }];
    case 'community':
      if (data.who && !post) return ['profile', { id: data.who }];
      return ['community', post ? { post } : { inbox: true }];
    case 'teaching':
      return ['sermons', { category: part }];
    case 'prayer':
      return ['more', { section: 'prayer' }];
    case 'private-prayer':
    case 'problem':
      return ['more', { section: 'leaders' }];
    case 'sc':
      return ['more', { section: 'shepherds', report: id }];
    case 'celebrate':
      return ['more', { section: 'orvane' }];
    case 'devo-streak':
      return ['devotion'];
    case 'serve':
      return ['more', { section: 'ministries' }];
    case 'birthday':
      return ['home'];
    case 'pledge':
      return ['give'];
    case 'event':
      return ['more', { section: 'events' }];
    case 'dm':
      return ['chat', { dm: who }];
    case 'group':
      return ['chat', { group: id }];
    case 'person-event':
      return ['chat', { events: id ?? true }];
    case 'update':
      return ['updates'];
    case 'signup':
      return ['more', { section: 'member', mode: 'new' }];
    case 'chat':
      return ['chat'];
    case 'bible':
      return ['bible'];
    case 'devotion':
      return ['devotion', { date }];
    default:
      return null;
  }
}
