import { useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { Avatar } from '#/core/Avatar';
import { firstName } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Button, Press } from '#/core/kit';
import { type Person, person } from '#/core/people';
import { FullSheet } from '#/core/sheets';
import { themed } from '#/core/theme';
import { PeopleSearch } from '#/social/people/PeopleSearch';
import { PersonTick } from '#/social/people/PersonTick';
import { useFamily } from '#/social/people/usePeople';

interface ChipProps {
  who: Person;
  onRemove(): void;
}

/** Somebody who was picked; a tap lets them go. */
export function PickedChip({ who, onRemove }: ChipProps) {
  const styles = useStyles();
  return (
    <Press aria-label={`Remove ${who.name}`} onPress={onRemove} style={styles.chip} held={styles.held}>
      <View>
        <Avatar path={who.avatar_path} name={who.name} size={48} />
        <View style={styles.cross}>
          <Icon name="close" size={13} color="#FFFFFF" />
        </View>
      </View>
      <Text numberOfLines={1} style={styles.name}>
        {firstName(who.name, 'Member')}
      </Text>
    </Press>
  );
}

interface Props {
  title: string;
  /** Of the button that ends the choice. */
  cta: string;
  exclude?: string[];
  start?: Person[];
  onClose(): void;
  onDone(people: Person[]): void;
}

/** Chooses several members, in the order of the taps. Who was picked stands below: nothing moves under the finger. */
export function PickPeople({ title, cta, exclude, start = [], onClose, onDone }: Props) {
  const styles = useStyles();
  const [picked, setPicked] = useState(start);
  const drop = (id: string) => setPicked((all) => all.filter((each) => each.id !== id));
  return (
    <FullSheet
      title={title}
      subtitle={picked.length ? `${picked.length} selected` : 'Choose people from the church family'}
      onClose={onClose}
    >
      <PeopleSearch
        label="Search names"
        offered={useFamily()}
        empty="No one found."
        without={exclude}
        row={(card) => {
          const on = picked.some(({ id }) => id === card.id);
          return (
            <PersonTick
              card={card}
              on={on}
              onPress={() => (on ? drop(card.id) : setPicked((all) => [...all, person({ ...card })]))}
            />
          );
        }}
      />
      {picked.length ? (
        <>
          <ScrollView
            keyboardShouldPersistTaps="handled"
            horizontal
            showsHorizontalScrollIndicator={false}
            style={styles.strip}
            contentContainerStyle={styles.chips}
          >
            {picked.map((who) => (
              <PickedChip key={who.id} who={who} onRemove={() => drop(who.id)} />
            ))}
          </ScrollView>
          <Button title={cta} icon="arrow-forward" onPress={() => onDone(picked)} style={styles.done} />
        </>
      ) : null}
    </FullSheet>
  );
}

const useStyles = themed(({ colors }) => ({
  strip: { flexGrow: 0 },
  chips: { gap: 4, paddingHorizontal: 12, paddingTop: 10 },
  chip: { width: 66, minHeight: 72, alignItems: 'center', gap: 4 },
  held: { opacity: 0.7 },
  cross: {
    position: 'absolute',
    right: -3,
    bottom: -2,
    width: 20,
    height: 20,
    borderRadius: 10,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderColor: colors.bg,
    backgroundColor: '#74607A',
  },
  name: { maxWidth: 64, color: colors.ink, fontSize: 12, lineHeight: 16 },
  done: { alignSelf: 'stretch', minHeight: 52, marginHorizontal: 16, marginVertical: 10 },
}));
