/**
 * level: usual price · vol: usual volatility, percent a year · own: share of the moves that is the product's own
 * · carry: usual slope of the curve, percent a year · oi: open interest in thousand lots · turn: daily volume
 * per open interest · months: delivery months, those with * carry the trade.
 */
export const FUTURES_TABLE = `
SHFE
code name     group     session  tick  lot   unit      level  vol  own  carry oi   turn months
CU   沪铜     有色金属   night01  10    5     元/吨     86500  17   .25  0.3   560  .40  *
AL   沪铝     有色金属   night01  5     5     元/吨     21600  13   .35  0.2   650  .45  *
ZN   沪锌     有色金属   night01  5     5     元/吨     22600  17   .35  0.2   230  .70  *
PB   沪铅     有色金属   night01  5     5     元/吨     17200  13   .45  0.8   110  .55  *
NI   沪镍     有色金属   night01  10    1     元/吨     121000 24   .50  1.2   250  .90  *
SN   沪锡     有色金属   night01  10    1     元/吨     285000 27   .50  0.3   70   1.3  *
AO   氧化铝   有色金属   night01  1     20    元/吨     2850   28   .70  3.0   480  .80  1*,2,3,4,5*,6,7,8,9*,10,11,12
SS   不锈钢   黑色建材   night01  5     5     元/吨     12700  15   .50  1.5   190  .75  *
AU   沪金     贵金属     night02  0.02  1000  元/克     912    16   .10  1.6   400  .95  2*,4*,6*,8*,10*,12*
AG   沪银     贵金属     night02  1     15    元/千克   11900  28   .25  1.8   780  1.2  2*,4*,6*,8*,10*,12*
RB   螺纹钢   黑色建材   night23  1     10    元/吨     3110   18   .15  1.5   2900 .45  1*,2,3,4,5*,6,7,8,9,10*,11,12
HC   热卷     黑色建材   night23  1     10    元/吨     3280   17   .15  0.8   1700 .35  1*,2,3,4,5*,6,7,8,9,10*,11,12
BU   沥青     能源化工   night23  1     10    元/吨     3120   22   .35  0.5   420  .70  *
FU   燃料油   能源化工   night23  1     10    元/吨     2620   30   .30  -1.5  380  2.1  1*,2,3,4,5*,6,7,8,9*,10,11,12
RU   橡胶     橡胶       night23  5     10    元/吨     15300  24   .30  3.0   240  1.4  1*,3,4,5*,6,7,8,9*,10,11
BR   丁二烯胶 橡胶       night23  5     5     元/吨     10800  28   .40  0.5   95   1.5  *
SP   纸浆     其他品种   night23  2     10    元/吨     5300   18   .85  1.0   330  .80  1*,2,3,4,5*,6,7,8,9*,10,11,12

INE
code name     group     session  tick  lot   unit      level  vol  own  carry oi   turn months
SC   原油     能源化工   night02  0.1   1000  元/桶     452    31   .15  -1.5  75   1.7  *
LU   低硫燃油 能源化工   night23  1     10    元/吨     3120   29   .25  -1.0  130  .90  *
NR   20号胶   橡胶       night23  5     10    元/吨     12400  23   .25  1.0   170  .60  *
BC   国际铜   有色金属   night01  10    5     元/吨     76500  17   .25  0.3   18   .45  *
EC   集运欧线 航运       day      0.5   50    点        1580   62   .95  -6.0  60   .80  2*,4*,6*,8*,10*,12*

DCE
code name     group     session  tick  lot   unit      level  vol  own  carry oi   turn months
M    豆粕     油脂油料   night23  1     10    元/吨     3040   18   .45  1.0   4100 .42  1*,3,5*,7,8,9*,11,12
Y    豆油     油脂油料   night23  1     10    元/吨     8250   18   .35  -0.8  1150 .42  1*,3,5*,7,8,9*,11,12
P    棕榈油   油脂油料   night23  1     10    元/吨     8900   26   .35  -1.5  690  1.2  1*,2,3,4,5*,6,7,8,9*,10,11,12
A    豆一     油脂油料   night23  1     10    元/吨     4080   13   .60  1.2   340  .45  1*,3,5*,7,9*,11
B    豆二     油脂油料   night23  1     10    元/吨     3720   17   .40  0.8   250  .45  *
C    玉米     农产品     night23  1     10    元/吨     2230   10   .50  2.0   1700 .38  1*,3,5*,7*,9*,11
CS   淀粉     农产品     night23  1     10    元/吨     2540   11   .45  2.0   320  .55  1*,3,5*,7*,9*,11
I    铁矿石   黑色建材   night23  0.5   100   元/吨     792    26   .25  -5.0  900  .38  1*,2,3,4,5*,6,7,8,9*,10,11,12
J    焦炭     黑色建材   night23  0.5   100   元/吨     1640   29   .25  3.0   50   .45  1*,2,3,4,5*,6,7,8,9*,10,11,12
JM   焦煤     黑色建材   night23  0.5   60    元/吨     1140   36   .35  5.0   850  1.1  1*,2,3,4,5*,6,7,8,9*,10,11,12
L    塑料     能源化工   night23  1     5     元/吨     6850   13   .30  0.3   880  .35  1*,2,3,4,5*,6,7,8,9*,10,11,12
V    PVC      能源化工   night23  1     5     元/吨     4650   19   .50  4.5   1650 .55  1*,2,3,4,5*,6,7,8,9*,10,11,12
PP   聚丙烯   能源化工   night23  1     5     元/吨     6520   13   .30  0.4   1000 .35  1*,2,3,4,5*,6,7,8,9*,10,11,12
EG   乙二醇   能源化工   night23  1     10    元/吨     3950   18   .40  1.0   430  .50  1*,2,3,4,5*,6,7,8,9*,10,11,12
EB   苯乙烯   能源化工   night23  1     5     元/吨     6600   21   .35  0.3   420  .75  *
PG   液化气   能源化工   night23  1     20    元/吨     4250   23   .45  -2.0  150  .60  *
JD   鸡蛋     农产品     day      1     10    元/500千克 3250  22   .85  3.0   420  .60  *
LH   生猪     农产品     day      5     16    元/吨     11900  20   .90  4.0   330  .25  1*,3*,5*,7*,9*,11*

CZCE
code name     group     session  tick  lot   unit      level  vol  own  carry oi   turn months
SR   白糖     农产品     night23  1     10    元/吨     5420   13   .60  -0.8  680  .40  1*,3,5*,7,9*,11
CF   棉花     农产品     night23  5     5     元/吨     13700  12   .60  0.6   880  .32  1*,3,5*,7,9*,11
RM   菜粕     油脂油料   night23  1     10    元/吨     2430   22   .40  1.0   980  .70  1*,3,5*,7,8,9*,11
OI   菜油     油脂油料   night23  1     10    元/吨     9650   19   .40  -0.6  480  .85  1*,3,5*,7,9*,11
PK   花生     农产品     day      2     5     元/吨     7900   14   .85  1.0   230  .45  1*,3*,4,10*,11,12
AP   苹果     农产品     day      1     10    元/吨     9150   22   .92  -1.0  170  .80  1*,3,4,5*,10*,11,12
TA   PTA      能源化工   night23  2     5     元/吨     4680   19   .25  1.2   1700 .60  1*,2,3,4,5*,6,7,8,9*,10,11,12
PX   对二甲苯 能源化工   night23  2     5     元/吨     6780   20   .25  0.4   230  .75  1*,2,3,4,5*,6,7,8,9*,10,11,12
PF   短纤     能源化工   night23  2     5     元/吨     6280   17   .28  1.0   290  .50  *
MA   甲醇     能源化工   night23  1     10    元/吨     2230   20   .45  1.5   1900 .70  1*,2,3,4,5*,6,7,8,9*,10,11,12
UR   尿素     能源化工   day      1     20    元/吨     1680   21   .80  1.5   330  .60  1*,2,3,4,5*,6,7,8,9*,10,11,12
SH   烧碱     能源化工   night23  1     30    元/吨     2330   27   .70  3.0   170  1.6  *
FG   玻璃     黑色建材   night23  1     20    元/吨     1090   33   .45  9.0   1900 1.1  1*,2,3,4,5*,6,7,8,9*,10,11,12
SA   纯碱     黑色建材   night23  1     20    元/吨     1230   30   .45  7.0   1850 .95  1*,2,3,4,5*,6,7,8,9*,10,11,12
SF   硅铁     黑色建材   day      2     5     元/吨     5520   19   .45  1.0   260  .80  *
SM   锰硅     黑色建材   day      2     5     元/吨     5820   20   .45  1.2   420  .60  1*,2,3,4,5*,6,7,8,9*,10,11,12

GFEX
code name     group     session  tick  lot   unit      level  vol  own  carry oi   turn months
SI   工业硅   新能源·金属 day     5     5     元/吨     8900   29   .50  1.5   430  .80  *
LC   碳酸锂   新能源·金属 day     20    1     元/吨     92000  38   .50  1.0   900  .95  *
PS   多晶硅   新能源·金属 day     5     3     元/吨     53000  36   .50  1.0   260  .95  *

CFFEX
code name     group     session  tick  lot   unit      level  vol  own  carry oi   turn months
IF   沪深300  股指·国债  equity   0.2   300   点        4580   17   .10  -3.0  265  .45  Q
IH   上证50   股指·国债  equity   0.2   300   点        3010   16   .18  -1.5  95   .50  Q
IC   中证500  股指·国债  equity   0.2   200   点        7150   21   .18  -8.0  250  .55  Q
IM   中证1000 股指·国债  equity   0.2   200   点        7380   23   .22  -11.0 360  .65  Q
TS   两年国债 国债       treasury 0.002 20000 元        102.44 0.8  .20  -0.4  80   .45  3*,6*,9*,12*
TF   五年国债 国债       treasury 0.005 10000 元        105.86 1.6  .12  -0.5  170  .45  3*,6*,9*,12*
T    十年国债 国债       treasury 0.005 10000 元        108.10 2.4  .10  -0.6  270  .35  3*,6*,9*,12*
TL   三十年债 国债       treasury 0.01  10000 元        114.60 6.5  .15  -0.8  150  .80  3*,6*,9*,12*

COMEX
code name     group     session  tick  lot   unit      level  vol  own  carry oi   turn months
GC   美黄金   贵金属     overseas 0.1   100   美元/盎司 4050   16   .10  4.0   330  .60  2*,4*,6*,8*,10*,12*
HG   美铜     有色金属   overseas 0.0005 25000 美元/磅  5.05   17   .25  2.0   210  .45  3*,5*,7*,9*,12*

NYMEX
code name     group     session  tick  lot   unit      level  vol  own  carry oi   turn months
CL   美原油   能源化工   overseas 0.01  1000  美元/桶   60.5   31   .15  -2.0  1700 .50  *
NG   美天然气 能源化工   overseas 0.001 10000 美元/百万英热 3.9 52 .90  3.0   1500 .35  *

CBOT
code name     group     session  tick  lot   unit      level  vol  own  carry oi   turn months
ZS   美大豆   油脂油料   overseas 0.25  50    美分/蒲式耳 1080 17 .45  1.5   800  .30  1*,3*,5*,7*,8,9,11*
`;

/**
 * Funds whose options trade. index: the product whose index they hold, or with ~ a product of a similar one · ratio:
 * its points for one yuan.
 */
export const FUNDS_TABLE = `
SHSE
code   name         index ratio  volume
510050 50ETF        IH    952    9500
510300 300ETF       IF    975    8200
510500 500ETF       IC    965    2600
588000 科创50ETF    IM~   5250   32000

SZSE
code   name         index ratio  volume
159915 创业板ETF    IM~   2380   11000
`;
