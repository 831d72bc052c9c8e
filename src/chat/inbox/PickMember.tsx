import { PeopleList } from '#/chat/PeopleList';
import { Icon } from '#/core/Icon';
import { PersonRow } from '#/core/PersonRow';
import { type Person, person } from '#/core/people';
import { FullSheet } from '#/core/sheets';
import { useTheme } from '#/core/theme';

interface Props {
  onClose(): void;
  onPick(who: Person): void;
}

/** Somebody to write to for the first time. */
export function PickMember({ onClose, onPick }: Props) {
  const { colors } = useTheme();
  return (
    <FullSheet title="NEW CHAT" onClose={onClose}>
      <PeopleList
        label="Search the church family"
        autoFocus
        draw={(card) => (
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
