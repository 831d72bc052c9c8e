import { PersonRow } from '#/core/PersonRow';
import { FullSheet } from '#/core/sheets';
import type { Suggested } from '#/social/people/find';
import { PeopleSearch } from '#/social/people/PeopleSearch';
import { useFamily } from '#/social/people/usePeople';

interface Props {
  onClose(): void;
  onPick(person: Suggested): void;
}

const lineOf = ({ username, following }: Suggested): string => {
  if (username) return `@${username}`;
  return following ? 'You follow them' : 'Halvo Orvane family';
};

/** Whom to write to. */
export const NewChat = ({ onClose, onPick }: Props) => (
  <FullSheet title="New message" onClose={onClose}>
    <PeopleSearch
      label="Search the church family"
      offered={useFamily()}
      empty="Nobody found."
      autoFocus
      row={(card) => <PersonRow card={card} size={50} line={lineOf(card)} onPress={() => onPick(card)} />}
    />
  </FullSheet>
);
