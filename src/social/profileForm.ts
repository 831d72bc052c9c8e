import { useRef, useState } from 'react';
import type { TextInput } from 'react-native';
import { type AccountRecord, type Profile, refreshAccount } from '#/core/account';
import { useAction } from '#/core/async';
import { backend } from '#/core/backend';
import { clip } from '#/core/format';
import { LENGTHS } from '#/core/lengths';
import { useEntered } from '#/core/typed';
import { Spoken } from '#/platform/errors';
import { cleanUsername, takenText, type Username, useUsername } from '#/social/usernames';

const { name, phone, bio, life_verse, role_title } = LENGTHS.profiles;
/** The most letters that each text may have; a username may be typed with its "@". */
export const LIMITS = { name, username: 25, phone, bio, life_verse, role_title };

export type ProfileText = keyof typeof LIMITS;
export type ProfileTexts = Partial<Record<ProfileText, string>>;

const storedForm = (column: ProfileText, text: string): string =>
  column === 'username' ? cleanUsername(text) : clip(text.trim(), LIMITS[column]);

/** The columns whose text differs from what is stored; an emptied one becomes null. */
export function profileUpdate(texts: ProfileTexts, before: Partial<Profile>) {
  const changed: Partial<Record<ProfileText, string | null>> = {};
  for (const [key, text] of Object.entries(texts)) {
    const column = key as ProfileText;
    const next = storedForm(column, text);
    if (next !== (before[column] ?? '')) changed[column] = next || null;
  }
  return changed as Partial<Omit<Profile, 'name'>> & { name?: string };
}

/** Writes to the member's own row; a clash of usernames reads as the name being taken. */
export async function saveProfile(id: string, update: ReturnType<typeof profileUpdate>): Promise<void> {
  if (Object.keys(update).length === 0) return;
  const { data, error } = await backend().from('profiles').update(update).eq('id', id).select('id');
  if (error && /unique|duplicate/i.test(error.message)) throw new Spoken(takenText(update.username ?? ''));
  if (error) throw error;
  // An update that meets no row is no error to the backend, but nothing was stored.
  if (data.length === 0) throw new Error('no profile');
}

export interface FormProblem {
  field: ProfileText;
  text: string;
}

export function profileProblem(texts: ProfileTexts, username: Username): FormProblem | null {
  if (texts.name?.trim() === '') return { field: 'name', text: 'Your name cannot be empty.' };
  if (username.problem) return { field: 'username', text: `Username: ${username.problem}` };
  if (username.state === 'taken') return { field: 'username', text: takenText(username.clean) };
  return null;
}

interface Options {
  /** Texts to start with in place of stored ones; they are saved too, unless the profile was never read. */
  suggested?: ProfileTexts;
  /** Say of the member's present username that it is theirs, in place of looking it up. */
  knowsOwn?: boolean;
}

/**
 * The texts of a profile while they are edited. Only what the member typed is held here: what was not touched follows
 * the stored profile, which may still be on its way, and is never written back.
 */
export function useProfileForm({ user, profile, unread }: AccountRecord, options: Options = {}) {
  const { suggested = {}, knowsOwn = true } = options;
  const [typed, setTyped, sending] = useEntered<ProfileTexts>('profile', {});
  const [problem, setProblem] = useState<FormProblem | null>(null);
  const inputs = useRef<Partial<Record<ProfileText, TextInput | null>>>({});
  const text = (column: ProfileText) => typed[column] ?? suggested[column] ?? profile[column] ?? '';
  const username = useUsername(text('username'), knowsOwn ? profile.username : null);

  /** What a save has sent. Though it failed, it may be stored: only the answer was lost. */
  const sent = useRef<ReturnType<typeof profileUpdate>>({});
  const saving = useAction(async (more: ReturnType<typeof profileUpdate>) => {
    const texts = unread ? typed : { ...suggested, ...typed };
    const changed = {
      ...profileUpdate(texts, profile),
      ...profileUpdate(texts, { ...profile, ...sent.current }),
    };
    sent.current = changed;
    await sending(() => saveProfile(user.id, { ...changed, ...more }));
    await refreshAccount();
  });

  const type = (column: ProfileText, next: string) => {
    setTyped((before) => ({ ...before, [column]: next }));
    if (problem?.field === column) setProblem(null);
  };

  return {
    text,
    /** What connects a field with its text. */
    input: (column: ProfileText) => ({
      ref: (made: TextInput | null) => {
        inputs.current[column] = made;
      },
      value: text(column),
      maxLength: LIMITS[column],
      onChangeText: (next: string) => type(column, next),
    }),
    username,
    changed: Object.keys(profileUpdate(typed, profile)).length > 0,
    /** What is wrong with the text of a field, after an attempt to save. */
    problemOf: (column: ProfileText): string => (problem?.field === column ? problem.text : ''),
    error: saving.error,
    busy: saving.busy,
    /** Whether everything is stored now; `more` is what no text of the form holds. */
    async save(more: ReturnType<typeof profileUpdate> = {}): Promise<boolean> {
      const found = profileProblem({ name: text('name') }, username);
      setProblem(found);
      saving.clear();
      if (!found) return saving.go(more);
      inputs.current[found.field]?.focus();
      return false;
    },
  };
}
