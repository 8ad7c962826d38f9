/*
 * Holds the text that explains the command line, and with it what another service has to offer to
 * be opened by --config. Nothing in it is generated. The switches, their names for values and
 * their defaults are written again by hand, so a change to s_switches, to an enumeration that
 * ReadName reads or to a default in Arguments needs one here too. The later parts describe fields,
 * ids and directions that the application takes from a service's documents, and whoever writes
 * such a service has only these words to go by.
 */
#include "app/Arguments.h"

namespace orlax {

// A raw string, so line breaks and spaces are printed as they stand here, and quotes need no
// backslash. It ends at the first closing bracket that has a quote right after it, so the text
// itself mustn't contain that pair. The opening bracket is followed at once by the first words, or
// the output would begin with an empty line. The columns are lined up with spaces, and a longer
// switch puts its explanation on the next line, as --from does not but --live does. The text lives
// as long as the program, and nobody has to free it.
const char* const Arguments::Help = R"(Orlax shows a tennis match in 3D.

  orlax [OPTION...]

The sample match:

  --match NAME     another match of the sample: womens, doubles, older or broken; or one of the service of --config
  --live, --finished, --not-started
                   how far the match is; live at the start
  --from SECONDS   how far it is, when it is live
  --moment NAME    opens it shortly before a changeover, suspension, delay, medical (time-out), new-set, tiebreak,
                   match-point, its end, or before-match; other sports: before-match, half-time, extra-time or end,
                   football and ice hockey also penalties, football also suspension
  --odd-names      gives the players names that are hard to show
  --odd-service    the same match as another service might tell it: in other forms, with gaps, some of it late; of other
                   sports all of the match, live or --finished, --from any second of it
  --damage WHAT    lets a manifest, chunk or document arrive broken at first
  --line KBIT      all of it comes over a slow network, with so many kilobits a second; a picture then takes real time
  --test-device    as on the devices of those who test the application, with their tools
  --sport NAME     a minute of another sport in place of tennis: football, ice-hockey, basketball or american-football

What is shown:

  --view NAME      from where to see the match: broadcast, side or player
  --config FILE    opens the match of another service; "orlax --serve" prints such a file
  --loading NAME   another loading screen: on-boarding, which lets a person start the match, or bouncing-ball
  --scene gallery  what the engine can draw, in place of a match
  --page N         which page of the gallery; 1 at the start
  --size WxH       size of the picture in pixels

A picture of it:

  --capture FILE   opens no window; writes the picture as a PNG file and ends
  --density N      pixels per inch of the screen that it stands for: 96 for a monitor, 458 for a phone
  --read           also prints what a screen reader would say of it
  --at SECONDS     how much time passes before, from the end of loading
  --tap WHAT@SECONDS
                   taps what shows this text or has this name, or a place: 0.5,0.9 is near the middle of the lower edge
  --drag X,Y,X,Y@SECONDS
                   drags a finger from one place to another. Both can be given several times
  --while-loading  counts the seconds from the program's start

For other programs on this machine:

  --serve          offers the sample match to them, finished if nothing else is asked for, and prints the client
                   configuration that opens it. Its recordings aren't compressed; the application takes both
  --port N         where
  --seed N         another match

Another service that wants to be opened by --config has the same documents as this one. The headers of the 3D statistics
show these fields of a player's "playerStats", below "global" and "set.1" to "set.5": distance (metres), firstServeIn
and secondServePointsWon (percent), winners, unforcedErrors and pointsWon. Its configuration lies in the collection
"orlaxConfig/SPORT/config", or in that of "tennis" for all sports.

Photos, flags and crests are shown in the size that their place needs, of those that a document lists by "size.id": 1 is
small, with 64 pixels or more, 2 medium, from 256, and 3 big.

Three statistics of tennis lie on the court as the player sees it who stands behind his baseline:

  heatmap                  a grid over his half. "column" and "width" count along the court, from behind his baseline to
                           the net; "row" and "height" across it, from his right to his left. One that is higher than
                           wide is taken as he sees it: its first row lies at the net, its first column on his left
  groundStroke.zone.width  where his strokes came down beyond the net: 10 on his left, 11 in the middle, 12 on his right
  serve.first.zone         where his serves came down, and serve.second.zone likewise. "deuce": 6 wide, 5 at the body, 4
                           down the middle; "advantage": 1 wide, 2 at the body, 3 down the middle

In other sports a player's page shows these fields, below "global"; those in brackets have success, total and pct:

  all                minutesPlayed, topSpeed (km/h)
  football           distance (km), (pass), (shot), (duel), (save)
  ice hockey         goals, assists, (shot), (save)
  basketball         points, (fieldGoal), (threePoint), rebounds, assists
  american football  distance (km), (passing), passing.yards, rushing.yards, receiving.receptions, receiving.yards,
                     (kicking)

the number of these events of his, by their "type.id":

  football    5 goal, 8 yellow card, 9 second yellow card, 10 red card, 11 comes in, 12 goes out
  ice hockey  5 goal

football's places on the pitch go from 0 to 1:

  teamFormation  as the pitch lies: the home team's goal is at x = 0, the visitors' at x = 1
  heatmaps       from the team's own goal to the other one, for both teams
  shots          likewise, or where they were taken. A team's shots with the same "period.id" fly to the same goal: at
                 x = 1, or at 0 when they lie below a third on average. One without it flies in the same way by itself

these events mark a moment of the match:

  all         17 a break begins; with 10 or 1 as its "period.id", half-time counts down from there
  ice hockey  11 a face-off is next, 10 its puck drops

and these metadata of the frames are shown, or help to see more of the match:

  matchClock    text, as the arena shows it; in basketball also shotClock
  ballHolder    the tracking id of who has the ball; in ice hockey also playerHasPuck, his id in the lineups
  ballAlive     false while nobody plays: then the ball has no trail
  iceTiltLineX  ice hockey: where it is played, as a share of the rink from its middle

A host application names the match and the person's country by ORLAX_SDK_MATCH_ID and ORLAX_SDK_COUNTRY_CODE in the
environment.
)";

}  // namespace orlax
