import type { IconName } from '#/core/Icon';
import { shortId } from '#/core/ids';
import { FORMAT_VERSION } from '#/notes/blocks';
import { dateWords } from '#/notes/dates';
import type { Note } from '#/notes/note';

interface Start {
  title: string;
  body: string;
  paper?: string;
}
export interface Template {
  key: string;
  title: string;
  icon: IconName;
  folder: string;
  /** `date`: the day the note is made, in words. */
  make(date: string): Start;
}

const lines = (...text: string[]): string => text.join('\n');

export const TEMPLATES: readonly Template[] = [
  {
    key: 'blank',
    title: 'Blank note',
    icon: 'document-outline',
    folder: 'personal',
    make: () => ({ title: '', body: '' }),
  },
  {
    key: 'sermon',
    title: 'Sermon notes',
    icon: 'mic-outline',
    folder: 'sermon',
    make: (date) => ({
      title: 'Sermon: ',
      body: lines(
        '**Speaker:** ',
        `**Date:** ${date}`,
        '**Key scripture:** ',
        '',
        '## Main points',
        '1. ',
        '2. ',
        '3. ',
        '',
        '## What God is saying to me',
        '',
        '',
        '## What I will do this week',
        '- [ ] ',
        '',
      ),
    }),
  },
  {
    key: 'prayer',
    title: 'Prayer request',
    icon: 'hand-left-outline',
    folder: 'prayer',
    make: (date) => ({
      title: 'Praying for ',
      body: lines(
        `**Started:** ${date}`,
        '**Scripture I am standing on:** ',
        '',
        '## My prayer',
        '',
        '',
        '## Updates',
        '- ',
      ),
    }),
  },
  {
    key: 'study',
    title: 'Bible study (SOAP)',
    icon: 'book-outline',
    folder: 'study',
    make: () => ({
      title: 'Study: ',
      body: lines(
        '## Scripture',
        '> ',
        '',
        '## Observation',
        'What does it say?',
        '',
        '## Application',
        'What does it mean for me?',
        '',
        '## Prayer',
        '',
      ),
    }),
  },
  {
    key: 'cornell',
    title: 'Margin notes',
    icon: 'reader-outline',
    folder: 'sermon',
    make: (date) => ({
      title: 'Notes: ',
      body: lines(
        `### ${date}`,
        '::: columns 30',
        'Key words',
        '::: col',
        'Notes',
        ':::',
        '::: box gold Summary',
        '',
        ':::',
      ),
      paper: 'lined',
    }),
  },
  {
    key: 'meeting',
    title: 'Meeting notes',
    icon: 'people-outline',
    folder: 'personal',
    make: (date) => ({
      title: 'Meeting: ',
      body: lines(
        `**Date:** ${date}`,
        '**Present:** ',
        '',
        '## Agenda',
        '1. ',
        '',
        '## Decisions',
        '- ',
        '',
        '## Actions',
        '| Who | What | When |',
        '| --- | --- | --- |',
        '|   |   |   |',
      ),
    }),
  },
  {
    key: 'list',
    title: 'Checklist',
    icon: 'checkbox-outline',
    folder: 'personal',
    make: () => ({ title: 'To do', body: lines('- [ ] ', '- [ ] ', '- [ ] ') }),
  },
  {
    key: 'journal',
    title: 'Journal entry',
    icon: 'journal-outline',
    folder: 'journal',
    make: (date) => ({
      title: date,
      body: lines('## Grateful for', '- ', '- ', '- ', '', '## Today', '', '', '## A verse for today', '> '),
    }),
  },
];

/** A note that isn't in the notebook yet. */
export function newNote(template = TEMPLATES[0]!, folder = template.folder, now = Date.now()): Note {
  return {
    id: now.toString(36) + shortId(6),
    ...template.make(dateWords(now)),
    fmt: FORMAT_VERSION,
    folder,
    color: 'none',
    pinned: false,
    locked: false,
    archived: false,
    answered: null,
    trashedAt: null,
    attachments: [],
    createdAt: now,
    updatedAt: now,
  };
}
