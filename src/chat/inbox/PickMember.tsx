import { Icon } from '#/core/Icon';
import { PersonRow } from '#/core/PersonRow';
import { type Person, person } from '#/core/people';
import { FullSheet } from '#/core/sheets';
import { useTheme } from '#/core/theme';
import { PeopleSearch } from '#/social/people/PeopleSearch';
import { useFamily } from '#/social/people/usePeople';

interface Props {
  onClose(): void;
  onPick(who: Person): void;
}

/** Somebody to write to for the first time. */
export function PickMember({ onClose, onPick }: Props) {
  const { colors } = useTheme();
  return (
    <FullSheet title="NEW CHAT" onClose={onClose}>
      <PeopleSearch
        label="Search the church family"
        offered={useFamily()}
        empty="No one found."
        autoFocus
        row={(card) => (
          <PersonRow
            card={card}
            size={50}
            onPress={() => onPick(person({ ...card }))}
            right={<Icon name="chatbubble-ellipses-outline" size={20} color={colors.accent} />}
          />
        )}
      />
    </FullSheet>
  );
}
